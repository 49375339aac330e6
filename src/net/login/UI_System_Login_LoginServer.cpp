#include "app/log/GS_GameLog.h"
#include "app/time/UT_TimeManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Clock.h"
#include "engine/net/HttpRequest.h"
#include "launcher/config/GS_ClientConfigManager.h"
#include "net/NW_NetMonitor.h"
#include "net/NW_NetworkManager.h"
#include "net/accounts/GameCenterManager.h"
#include "net/accounts/LC_AccountController.h"
#include "net/login/UI_System_Login.h"

using engine::Concat;
using engine::HttpRequest;
using engine::Task;
using enum CONNECT_STATUS;

// Asks until there is an answer that ends it. There is one such run at a time.
Task UI_System_Login::_processLogin() {
  for (;;) {
    const Step step = _nextStep(LS_STATE, m_iLS_ReconnectCount, m_fStartConnectLoginServerTime, "login");
    if (step == Step::End) co_return;
    if (step == Step::GiveUp) {
      if (LC_SdkManager::Instance()->m_kCurLoginType() == Protocol::LoginType::LT_Visitor)
        _giveUp("Connect login server error,please check your network.");
      else
        _connectAgain();
      co_return;
    }
    if (step == Step::Connect) {
      EndTask(m_kAttempt);
      m_kAttempt = RunTask(_connectLoginServer());
    }
    co_await engine::NextFrame();
  }
}

std::shared_ptr<HttpRequest> UI_System_Login::_sendQuickLoginToLoginServer() {
  ++m_iLS_ReconnectCount;
  m_fStartConnectLoginServerTime = engine::Clock::Real();
  const NW_NetworkManager& network = *NW_NetworkManager::Instance();
  std::string user = network.m_kUserID, token = m_sIdToken, secret = m_sTokenSecret, publicKey;
  if (m_eSDK_Type == SDK_TYPE::ST_GAME_CENTER && GameCenterManager::IsGameCenterAuthenticated()) {
    if (const auto identity = GameCenterManager::GetInstance()->GetAuthData()) {
      user = identity->m_sPlayerId;
      token = identity->m_sSecretData;
      secret = identity->m_sSignature;
      publicKey = identity->m_sPublicKeyUrl;
    }
  }
  return network.SendMessageToLoginServer_Immediate(
      "quicklogin", {NW_Param::String("username", user), NW_Param::String("password", network.m_kPassworld),
                     NW_Param::UInt("logintype", static_cast<uint32_t>(m_eSDK_Type) + 1),
                     NW_Param::String("idtoken", token), NW_Param::String("secret", secret),
                     NW_Param::String("puk", publicKey)});
}

Task UI_System_Login::_connectLoginServer() {
  LS_STATE = CS_CONNECTING;
  const double start = UT_TimeManager::Instance()->GetProcessTime();
  const std::shared_ptr<HttpRequest> request = _sendQuickLoginToLoginServer();
  request->Send();
  co_await request;

  const std::string server = NW_NetworkManager::Instance()->LoginServerUrl();
  const std::shared_ptr<const engine::HttpResponse> response = request->Response();
  if (!request->Succeeded()) {
    LS_STATE = CS_CONNECT_FAILURE;
    GS_GameLog::LogError(Concat("Login Failure :", response ? response->message : "null", " @ ", server,
                                "|times:", m_iLS_ReconnectCount));
    co_return;
  }
  m_kLoginSlider->SetValue(0.3f);
  NW_NetMonitor::Instance()->RecordAnswer(server, *request, start);
  try {
    _takeLoginAnswer(*NW_Helper::DecodeDataForm(*request));
  } catch (const std::exception& error) {
    LS_STATE = CS_CONNECT_FAILURE;
    GS_GameLog::LogError(Concat("Login Failure :", error.what()));
  }
}

void UI_System_Login::_takeLoginAnswer(const NW_DataForm& kForm) {
  using enum Protocol::LoginReCode;
  m_kUserID = kForm.GetString("uid");
  const auto status = static_cast<Protocol::LoginReCode>(kForm.GetUint32("status"));
  switch (status) {
    case LRC_Ok: {
      const std::string host = kForm.GetString("host");
      if (host.empty()) {
        LS_STATE = CS_CONNECT_RETURN_ERROR;
        _showOrHideMaintancePanel(true, MaintanceType::MT_URGENT);
        GS_GameLog::LogError("Get game server url is null or empty.");
        return;
      }
      if (!GS_ClientConfigManager::Instance()->pro_UseLocalGameServer())
        NW_NetworkManager::Instance()->SetGameServerUrl(host);
      LS_STATE = CS_CONNECT_RETURN_SUCCESS;
      return;
    }
    case LRC_Token_Verify_Failed:
      return _onTokenRejected();
    case LRC_FORBID:
      LS_STATE = CS_CONNECT_RETURN_FORBIDDEN;
      return;
    case LRC_Server_Upgrading:
    case LRC_Server_Offline:
      LS_STATE = CS_CONNECT_RETURN_ERROR;
      _showOrHideMaintancePanel(
          true, status == LRC_Server_Upgrading ? MaintanceType::MT_NORMAL : MaintanceType::MT_URGENT);
      return;
    default:  // the answer may hold what only the player should have, so the log gets its status alone
      LS_STATE = CS_CONNECT_FAILURE;
      GS_GameLog::LogError(Concat("Login Return Unknow Error :  status: ", static_cast<uint32_t>(status)));
  }
}

// Counts as a failed attempt: the next one waits, and after the last of them the player becomes a visitor.
void UI_System_Login::_onTokenRejected() {
  LS_STATE = CS_CONNECT_FAILURE;
  LC_SdkManager::Instance()->ForgetGoogleToken();
  LC_AccountController::Instance()->SignOutAll();
  if (m_iLS_ReconnectCount >= RE_CONNECT_COUNT) return;
  EndTask(m_kLoginRun);  // it would send the rejected token again
  _signIn();
}
