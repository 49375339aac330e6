#include "app/GameMain.h"
#include "app/log/GS_GameLog.h"
#include "app/lua/LC_LuaManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Clock.h"
#include "engine/net/HttpRequest.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "net/NW_HandlerManager.h"
#include "net/NW_NetMonitor.h"
#include "net/NW_NetworkManager.h"
#include "net/login/PlayerRequests.h"
#include "net/login/UI_System_Login.h"
#include "protocol/Player.h"
#include "stores/player/AS_Statics.h"
#include "stores/player/AS_UserInfo.h"
#include "world/data/LC_WorldManager.h"

using engine::Concat;
using engine::HttpRequest;
using engine::Task;
using enum CONNECT_STATUS;

void UI_System_Login::_processConnectGameServer() {
  _reportTime(FunnelDataType::FDT_CONNECT_LOGIN_SERVER_USE_TIME, "ConnectLoginServerUseTime");
  m_fStartTime = engine::Clock::Real();
  RunTask(_processGameServer());
}

Task UI_System_Login::_processGameServer() {
  for (;;) {
    const Step step = _nextStep(GS_STATE, m_iGS_ReconnectCount, m_fStartConnectGameServerTime, "game");
    if (step == Step::GiveUp) _giveUp("Connect game server error,please check your network.");
    if (step == Step::GiveUp || step == Step::End) co_return;
    if (step == Step::Connect) {
      EndTask(m_kAttempt);
      m_kAttempt = RunTask(_connectGameServer());
    }
    co_await engine::NextFrame();
  }
}

std::shared_ptr<HttpRequest> UI_System_Login::_sendGetDataToGameServer(const std::string& kUserID) {
  ++m_iGS_ReconnectCount;
  m_fStartConnectGameServerTime = engine::Clock::Real();
  return NW_NetworkManager::Instance()->SendMessageToGameServer_ImmediateWeb(
      "getdata", PlayerDataFields(NW_Param::String("uid", kUserID),
                                  static_cast<uint32_t>(GameMain::Instance()->m_LanguageId)));
}

Task UI_System_Login::_connectGameServer() {
  GS_STATE = CS_CONNECTING;
  const double start = UT_TimeManager::Instance()->GetProcessTime();
  const std::shared_ptr<HttpRequest> request = _sendGetDataToGameServer(m_kUserID);
  request->Send();
  co_await request;

  const std::shared_ptr<const engine::HttpResponse> response = request->Response();
  if (!request->Succeeded()) {
    GS_STATE = CS_CONNECT_FAILURE;
    const std::string reason = !response                   ? "Response = Null"
                               : response->message.empty() ? "unknown error!"
                                                           : response->message;
    GS_GameLog::LogError("Connect GameServer Error: " + reason);
    co_return;
  }
  m_kLoginSlider->SetValue(0.6f);
  NW_NetworkManager& network = *NW_NetworkManager::Instance();
  NW_NetMonitor::Instance()->RecordAnswer(network.GameServerUrl(), *request, start);
  std::shared_ptr<NW_DataForm> form;
  try {
    form = NW_Helper::DecodeDataForm(*request);
  } catch (const std::exception& error) {
    GS_STATE = CS_CONNECT_FAILURE;
    GS_GameLog::LogError(Concat("Connect GameServer Error: ", error.what()));
    co_return;
  }
  bool forbidden = false;
  if (_parsePlayerData(*form, forbidden)) {
    _enterGame(form);
  } else if (forbidden) {
    GS_STATE = CS_CONNECT_RETURN_FORBIDDEN;
    GS_GameLog::LogError("Parse CharBasic Forbidden");
  } else {
    GS_STATE = CS_CONNECT_RETURN_ERROR;
    GS_GameLog::LogError("Parse CharBasic Data Error..");
  }
}

// A script that is missing or fails doesn't keep the player out.
template <class... A>
static void CallScript(const char* name, const A&... arguments) {
  try {
    if (const engine::LuaFunction function = LC_LuaManager::Instance()->GetFunction(name))
      function(arguments...);
  } catch (const std::exception& error) {
    GS_GameLog::LogError(error.what());
  }
}

bool UI_System_Login::_parsePlayerData(const NW_DataForm& kResponForm, bool& bForbidden) {
  const auto status = static_cast<Protocol::LoginReCode>(kResponForm.GetUint32("status"));
  const uint64_t opened = kResponForm.GetUint64("serverinittime");
  if (Store<AS_Statics>()) Store<AS_Statics>()->SetServerOpenTime(static_cast<int64_t>(opened));
  CallScript("lua_Statistics.SetOpenSeverTime", opened);
  const auto ifPresent = [&](const char* key) {
    return kResponForm.HaveKey(key) ? kResponForm.GetUint32(key) : 0u;
  };
  CallScript("lua_Statistics.SetCityWarBraodCastData", ifPresent("warcityid"), ifPresent("warcitylv"));

  bForbidden = status == Protocol::LoginReCode::LRC_FORBID;
  if (bForbidden) return false;
  int32_t version = 0;
  const auto player =
      kResponForm.GetProtocolBuffWithVersion<Protocol::ST_CharBasic_PB>("as_charbasic", version);
  if (!player || !Store<AS_UserInfo>() || kResponForm.GetString("skey").empty()) return false;
  AS_UserInfo& store = *Store<AS_UserInfo>();
  store.SetUserID(player->uid);
  store.SetUserName(player->charname);
  store.SetMainCityTileID(player->location);
  UT_TimeManager::Instance()->SetServerTime(kResponForm.GetUint64("st"));
  LC_SdkManager::Instance()->SendAppsFlyerEvent(
      "af_login",
      {{"af_param_1", engine::ToText(store.UserID())}, {"af_param_2", engine::ToText(store.ServerID())}});
  return true;
}

void UI_System_Login::_enterGame(const std::shared_ptr<NW_DataForm>& kForm) {
  NW_NetworkManager& network = *NW_NetworkManager::Instance();
  network.BeginSession(kForm->GetString("skey"));
  NW_HandlerManager::UpdateAssets(*kForm, nullptr);
  LC_WorldManager::Instance()->SetCenterTileID(Store<AS_UserInfo>()->MainCityTileID());
  LC_SceneManager::Instance()->ShowScene(SceneType::ST_MAIN_CITY);
  UT_ReportManagerImpl::Instance()->OnEnterMainCity();
  try {
    network.UpdataLuaAssets(kForm);
  } catch (const std::exception& error) {
    GS_GameLog::LogError(error.what());
  }
  LC_SdkManager::Instance()->ReportFCMTokenToServer();
  m_kLoginSlider->SetValue(0.9f);
  GS_STATE = CS_CONNECT_RETURN_SUCCESS;
}
