#include "net/login/ApplicationManager.h"

#include "app/log/GS_GameLog.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "net/NW_HandlerManager.h"
#include "net/NW_NetMonitor.h"
#include "net/NW_NetworkManager.h"
#include "net/login/PlayerRequests.h"
#include "protocol/Player.h"
#include "stores/player/AS_UserInfo.h"
#include "ui/core/UI_Manager.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"

std::string ApplicationManager::GetCurSceneName() const {
  return engine::Scenes::Active().Name();
}

void ApplicationManager::LoadScene(const std::string& sceneName) {
  engine::Scenes::Load(sceneName);
}

void ApplicationManager::ChangeLanguageAndLoad(int32_t languageNameId) {
  engine::Preferences::Shared().SetInt(LC_Helper::LANGUAGE, languageNameId);
  engine::Preferences::Shared().Save();
  QuitGame();
}

void ApplicationManager::QuitGame() {
  engine::App::Current().Quit();
}

engine::Task ApplicationManager::_processLogin() {
  m_bInLoginState = true;
  const auto fail = [this](const std::string& error) {
    m_bInLoginState = false;
    GS_GameLog::LogError(error);
  };
  NW_NetworkManager& network = *NW_NetworkManager::Instance();
  double start = UT_TimeManager::Instance()->GetProcessTime();
  const NW_Params user = {NW_Param::String("username", network.m_kUserID),
                          NW_Param::String("password", network.m_kPassworld)};
  const auto login = network.SendMessageToLoginServer_Immediate("quicklogin", user);
  login->Send();
  co_await login;
  if (!login->Succeeded()) {
    fail("Login Fail :" + login->ErrorText());
    co_return;
  }
  NW_NetMonitor::Instance()->RecordAnswer(network.LoginServerUrl(), *login, start);
  const uint64_t id = NW_Helper::DecodeDataForm(*login)->GetUint64("uid");
  Store<AS_UserInfo>()->SetUserID(id);
  if (id == 0) {
    fail("Login Return Error :");
    co_return;
  }

  NW_Params fields = PlayerDataFields(NW_Param::ULong("uid", id), 1);
  fields.resize(18);  // up to "jail_broken"
  start = UT_TimeManager::Instance()->GetProcessTime();
  const auto data = network.SendMessageToGameServer_ImmediateWeb("getdata", fields);
  data->Send();
  co_await data;
  if (!data->Succeeded()) {
    fail("Login Fail :" + data->ErrorText());
    co_return;
  }
  NW_NetMonitor::Instance()->RecordAnswer(network.GameServerUrl(), *data, start);
  const std::shared_ptr<NW_DataForm> form = NW_Helper::DecodeDataForm(*data);
  if (!_parsePlayerData(*form)) {
    fail("Server Error");
    co_return;
  }
  network.BeginSession(form->GetString("skey"));
  NW_HandlerManager::UpdateAssets(*form, nullptr);
  LC_WorldManager::Instance()->SetCenterTileID(Store<AS_UserInfo>()->MainCityTileID());
  LC_SceneManager::Instance()->ShowScene(SceneType::ST_MAIN_CITY);
  network.UpdataLuaAssets(form);
  UI_Manager::Instance()->UnLoadAllTopUI();
}

bool ApplicationManager::_parsePlayerData(const NW_DataForm& kForm) {
  int32_t version = 0;
  const auto player = kForm.GetProtocolBuffWithVersion<Protocol::ST_CharBasic_PB>("as_charbasic", version);
  const engine::Ref<AS_UserInfo> store = Store<AS_UserInfo>();
  if (!player || !store) return false;
  store->SetUserName(player->charname);
  store->SetMainCityTileID(player->location);
  UT_TimeManager::Instance()->SetServerTime(kForm.GetUint64("st"));
  return true;
}

void Describe(engine::Class<ApplicationManager>& type) {
  using T = ApplicationManager;
  type.Scriptable()
      .StaticProperty<&T::Instance>()
      .Method<&T::GetCurSceneName>()
      .Method<&T::LoadScene>()
      .Method<&T::ChangeLanguageAndLoad>()
      .Method<&T::QuitGame>()
      .New<>();
}
