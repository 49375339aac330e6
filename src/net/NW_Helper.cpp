#include "net/NW_Helper.h"

#include "app/GameMain.h"
#include "engine/codecs/Compression.h"
#include "engine/core/Clock.h"
#include "net/NW_DataForm.h"
#include "net/NW_NetworkManager.h"
#include "net/NW_Param.h"
#include "protocol/Common.h"
#include "protocol/March.h"
#include "stores/social/AS_League.h"
#include "stores/world/AS_GlobalAction.h"

// ---------------------------------------------------------------- requests

static bool Has(const NW_Params& params, std::string_view name) {
  return std::ranges::any_of(params, [&](const auto& param) { return param->m_kKey == name; });
}

std::shared_ptr<engine::HttpForm> NW_Helper::EncodeHttpUrlEncodeForm(const std::string& address,
                                                                     const NW_Params& params) {
  const auto form = std::make_shared<engine::HttpForm>();
  if (params.m_bNull) return form;
  for (const auto& param : params) form->Add(param->m_kKey, param->GetValueString());

  const engine::Ref<GameMain> game = GameMain::Instance();
  const engine::Ref<AS_League> league = Store<AS_League>();
  if (!Has(params, "uid")) form->Add("uid", std::to_string(game ? game->GetPlayerId() : 0));
  if (!Has(params, "versionid"))
    form->Add("versionid", std::to_string(league ? league->GetLeagueDetailVersion() : 0));
  if (const engine::Ref<AS_GlobalAction> marches = Store<AS_GlobalAction>()) {
    const auto versions = marches->GetMyActionData();
    if (versions && !versions->list.empty()) form->Add("gactionlist", SerializeProtocolBase64(*versions));
  }

  const engine::Ref<NW_NetworkManager> network = NW_NetworkManager::Instance();
  if (!network) return form;
  if (const auto& key = network->SessionKey(); key && network->MayHaveKey(address)) form->Add("skey", *key);
  if (const uint64_t last = network->LastMessageOf(address); last != 0) {
    Protocol::ST_Uint64List_PB received;
    received.list = {last};
    form->Add("ackArray", SerializeProtocolBase64(received));
  }
  return form;
}

std::shared_ptr<NW_DataForm> NW_Helper::EncodeDataForm(const NW_Params& params) {
  const auto form = std::make_shared<NW_DataForm>();
  if (params.m_bNull) return form;
  for (const auto& param : params) form->AddEntry(param->m_kKey, param->GetBytes());
  if (const engine::Ref<NW_NetworkManager> network = NW_NetworkManager::Instance())
    if (const auto& key = network->SessionKey()) form->AddEntry("skey", SerializeString(*key));
  return form;
}

// ---------------------------------------------------------------- answers

std::shared_ptr<Protocol::ST_ResponForm_PB> NW_Helper::DecodeDataBuffer(std::string_view body,
                                                                        std::string& unpacked) {
  const uint32_t magic = DeserializeUint32(body.substr(0, 4));
  if (magic == QuorvaneGzipOff) {
    body.remove_prefix(4);
  } else if (magic == QuorvaneGzipON) {
    unpacked.clear();
    engine::Unpacker unpacker(engine::Packing::Gzip, MostUnpackedBytes);
    unpacker.Feed(body.substr(4), [&](std::string_view piece) { unpacked += piece; });
    unpacker.Finish();
    body = unpacked;
  }
  return GamePBSerializer::Decode<Protocol::ST_ResponForm_PB>(body);
}

std::shared_ptr<NW_DataForm> NW_Helper::DecodeDataToForm(const std::string& address,
                                                         Protocol::ST_ResponForm_PB& answer) {
  const auto form = std::make_shared<NW_DataForm>();
  for (const auto& pair : answer.valueList) form->AddEntry(pair->key, std::move(pair->value));
  if (const auto network = NW_NetworkManager::Instance())
    network->SetLastMessageOf(address, answer.messageId);
  return form;
}

std::shared_ptr<NW_DataForm> NW_Helper::DecodeDataForm(const engine::HttpRequest& request) {
  std::string unpacked;
  return DecodeDataToForm(request.Address(), *DecodeDataBuffer(request.Response()->body, unpacked));
}

// ---------------------------------------------------------------- single values

static std::string Bytes(uint64_t value, size_t size) {
  std::string bytes(size, '\0');
  for (size_t i = size; i-- > 0; value >>= 8) bytes[i] = static_cast<char>(value);
  return bytes;
}

static uint64_t Number(std::string_view bytes, size_t size) {
  if (bytes.size() < size) return 0;
  uint64_t value = 0;
  for (const char byte : bytes.substr(bytes.size() - size)) value = value << 8 | static_cast<uint8_t>(byte);
  return value;
}

std::string NW_Helper::SerializeUint32(uint32_t value) {
  return Bytes(value, sizeof value);
}
std::string NW_Helper::SerializeUint64(uint64_t value) {
  return Bytes(value, sizeof value);
}
int16_t NW_Helper::DeserializeInt16(std::string_view bytes) {
  return static_cast<int16_t>(Number(bytes, 2));
}
int32_t NW_Helper::DeserializeInt32(std::string_view bytes) {
  return static_cast<int32_t>(Number(bytes, 4));
}
uint32_t NW_Helper::DeserializeUint32(std::string_view bytes) {
  return static_cast<uint32_t>(Number(bytes, 4));
}
int64_t NW_Helper::DeserializeInt64(std::string_view bytes) {
  return static_cast<int64_t>(Number(bytes, 8));
}
uint64_t NW_Helper::DeserializeUint64(std::string_view bytes) {
  return Number(bytes, 8);
}

int64_t NW_Helper::GetCurrentUnixTimestampMillis() {
  return engine::WallClock::UtcMilliseconds();
}
