#include "util/LC_Helper.h"

#include <algorithm>
#include <cmath>

#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneObject.h"
#include "util/UT_Math.h"

namespace {

using engine::Preferences;

struct Server {
  LC_Helper::ServerType type;
  const char* command;
  const char* addressKey;
  const char* portKey;
};
constexpr Server servers[] = {
    {LC_Helper::ServerType::ST_LOGIN, LC_Helper::SET_LOGIN_SERVER_CONFIG, "LOCAL_LOGIN_SERVER_IP",
     "LOCAL_LOGIN_SERVER_PORT"},
    {LC_Helper::ServerType::ST_GAME, LC_Helper::SET_GAME_SERVER_CONFIG, "LOCAL_GAME_SERVER_IP",
     "LOCAL_GAME_SERVER_PORT"},
    {LC_Helper::ServerType::ST_PAY, LC_Helper::SET_PAY_SERVER_CONFIG, "LOCAL_PAY_SERVER_IP",
     "LOCAL_PAY_SERVER_PORT"},
};

std::string Stored(LC_Helper::ServerType type, const char* Server::* key) {
  const auto* server = std::ranges::find(servers, type, &Server::type);
  return server == std::end(servers) ? std::string() : Preferences::Shared().GetText(server->*key);
}

bool IsIPv4(std::string_view address) {
  const auto parts = engine::Split(address, '.');
  return parts.size() == 4 && std::ranges::all_of(parts, [](std::string_view part) {
           const auto number = engine::ReadNumber<uint32_t>(part);
           return number && *number <= 255 && part.find_first_not_of("0123456789") == part.npos;
         });
}

const CF_GameConfig::DataEntry* GameConfig(int32_t id) {
  const auto* row = LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(id);
  if (!row) engine::Log::Error(engine::Concat("Error Cant find ID:", id, " in GameConfig"));
  return row;
}

}  // namespace

void LC_Helper::SaveAudioToLocal(bool isBgm, bool isOn) {
  Preferences::Shared().SetInt(isBgm ? BGMAUDIO : SFXAUDIO, isOn ? 0 : 1);
}

int32_t LC_Helper::ReadAudioFromLocal(bool isBgm) {
  return Preferences::Shared().GetInt(isBgm ? BGMAUDIO : SFXAUDIO);
}

void LC_Helper::SaveLoadingHeroModelName(std::string_view name) {
  Preferences::Shared().SetText("loadingModelName", name);
}

void LC_Helper::SaveLoadingModelLightConfig(std::string_view config) {
  Preferences::Shared().SetText("loadingModelLight", config);
}

bool LC_Helper::RunServerCommand(std::string_view input) {
  if (input == DELETE_SERVER_CONFIG) {
    DeleteAllLocalServerConfig();
    return true;
  }
  const auto* server =
      std::ranges::find_if(servers, [&](const Server& each) { return input.starts_with(each.command); });
  if (server == std::end(servers)) return false;

  const std::string rest = engine::ReplaceAll(engine::ReplaceAll(input, server->command, ""), " ", "");
  const auto parts = engine::Split(rest, ':');
  if (parts.size() != 2) {
    engine::Log::Error(
        "error,please check the input format, you may missed the server port or something else");
    return false;
  }
  if (!IsIPv4(parts[0])) {
    engine::Log::Error(engine::Concat("invalid ip adress: ", parts[0]));
    return false;
  }
  if (parts[1].empty()) return false;
  SaveServer(server->type, parts[0], parts[1]);
  return true;
}

bool LC_Helper::SetServerCommand(std::string_view input) {
  return RunServerCommand(input) ||
         std::ranges::any_of(servers, [&](const Server& each) { return input.starts_with(each.command); });
}

std::string LC_Helper::GetServerAdressIP(ServerType type) {
  return Stored(type, &Server::addressKey);
}

std::string LC_Helper::GetServerAdressPort(ServerType type) {
  return Stored(type, &Server::portKey);
}

void LC_Helper::SaveServer(ServerType type, std::string_view address, std::string_view port) {
  const Server& server = *std::ranges::find(servers, type, &Server::type);
  Preferences::Shared().SetText(server.addressKey, address);
  Preferences::Shared().SetText(server.portKey, port);
}

void LC_Helper::DeleteAllLocalServerConfig() {
  for (const Server& server : servers) {
    Preferences::Shared().Delete(server.addressKey);
    Preferences::Shared().Delete(server.portKey);
  }
}

std::string LC_Helper::GetGameConfigStringValue(int32_t iID) {
  const auto* row = GameConfig(iID);
  return row ? std::string(row->ValueString) : std::string();
}

int32_t LC_Helper::GetGameConfigIntValue(int32_t iID) {
  const auto* row = GameConfig(iID);
  return row ? row->ValueInt : 0;
}

int32_t LC_Helper::GetGameConfigParamValue(int32_t iID) {
  const auto* row = GameConfig(iID);
  return row ? row->Param1 : 0;
}

std::vector<std::shared_ptr<Protocol::ST_Vector4Int_PB>> LC_Helper::ParseSTVector4IntList(
    std::string_view kString) {
  std::vector<std::shared_ptr<Protocol::ST_Vector4Int_PB>> list;
  for (const std::string_view item : engine::Split(kString, '|')) {
    const auto parts = engine::Split(item, ' ');
    if (parts.size() != 4) continue;
    const auto& vector = list.emplace_back(std::make_shared<Protocol::ST_Vector4Int_PB>());
    vector->X = UT_Math::ParseInt(parts[0]);
    vector->Y = UT_Math::ParseInt(parts[1]);
    vector->Z = UT_Math::ParseInt(parts[2]);
    vector->W = UT_Math::ParseInt(parts[3]);
  }
  return list;
}

bool LC_Helper::CheckBitMask(int32_t bit, const engine::Value& taskMaskList) {
  const engine::Value& word = taskMaskList.Items().at(static_cast<size_t>((bit - 1) / 32));
  // Scripts may write a number with a fraction, or as a text.
  const std::string text = word.IsText() ? word.Text() : engine::ExactText(word.Number());
  const auto bits = engine::ParseNumber<uint32_t>(std::string_view(text).substr(0, text.find('.')));
  return bits >> ((bit - 1) & 31) & 1;
}

void LC_Helper::SetGameObjectLayer(engine::SceneObject* kGameObj, int32_t iLayer, bool bRecursive) {
  if (!kGameObj) return;
  if (!bRecursive) return kGameObj->SetLayer(iLayer);
  kGameObj->Walk(true, [=](engine::SceneObject& object) {
    object.SetLayer(iLayer);
    return true;
  });
}

float LC_Helper::ClampSign(float val, float max) {
  return (val < 0 ? -1.0f : 1.0f) * std::min(std::abs(val), max);
}

float LC_Helper::DampingVal(float val, float Damping, float dTime) {
  return val - (val < 0 ? -1.0f : 1.0f) * Damping * dTime;
}
