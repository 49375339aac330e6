#include "net/login/UI_System_Login.h"

#include <algorithm>

#include "app/BuildVersion.h"
#include "app/log/GS_GameLog.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "app/scenes/Pv_SceneLoaderBackGround.h"
#include "app/scenes/Pv_SceneLoaderUtils.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/App.h"
#include "launcher/config/GS_BuildConfigManager.h"
#include "launcher/config/GS_ClientConfigManager.h"
#include "launcher/hotupdate/GS_GameStartLangauge.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "net/accounts/LC_AccountController.h"
#include "net/login/UI_LoginFaileNotice.h"
#include "render/audio/AD_AudioManager.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_TipManager.h"
#include "util/LC_Helper.h"

using engine::Clock;
using engine::Preferences;
using engine::Ref;
using engine::Task;
using enum CONNECT_STATUS;

namespace {

// Of the launcher's texts.
constexpr int32_t textConnecting = 1006, textNotConnected = 1008;
// Of the game's.
constexpr int32_t textTryLater = 20001762, textForbidden = 11000440;

std::string LauncherText(int32_t id) {
  return GS_GameStartLangauge::Instance()->GetString(id);
}

}  // namespace

// ---------------------------------------------------------------- the screen

void UI_System_Login::OnShow(const engine::Value::List& args) {
  UI_Base::OnShow(args);
  m_bLoginUIEnable = true;
  m_fStartTime = Clock::Real();
  m_kClientVersion->SetContent(
      engine::Concat("Version:", GS_BuildConfigManager::Instance()->pro_LocalVersion(),
                     "   Build:", BuildVersion::pro_BundleVersionCode()));
  m_kLoginState->SetContent(LauncherText(textConnecting));
  m_kLoginSlider->SetValue(0);
  m_iLS_ReconnectCount = m_iGS_ReconnectCount = 0;
  LS_STATE = GS_STATE = CS_NONE;
  m_kUserID.clear();
  m_bVisitorOnly = false;

  // The loader's screen goes, its background stays behind this one.
  if (const Ref<Pv_SceneLoader> loader = Pv_SceneLoaderUtils::GetLoader()) loader->SetRootUIEnable(false);
  if (const Ref<Pv_SceneLoaderBackGround> background = Pv_SceneLoaderBackGround::Instance())
    background->ShowOrHide(true, false);
  m_kConnectFaileNotice->Hide();

  if (LC_Helper::ReadAudioFromLocal(true) == 1) AD_AudioManager::Instance()->SetBGMMute(true);
  if (LC_Helper::ReadAudioFromLocal(false) == 1) AD_AudioManager::Instance()->SetSFXMute(true);
  RunTask(Dissolve());
}

Task UI_System_Login::Dissolve() {
  static constexpr float duration = 0.5f;
  if (const Ref<Pv_SceneLoaderBackGround> background = Pv_SceneLoaderBackGround::Instance())
    background->Dissolve(duration);
  co_await engine::Seconds(duration);
  m_kLoginStateRoot->SetActive(true);

  const GS_ClientConfigManager& settings = *GS_ClientConfigManager::Instance();
  const Preferences& preferences = Preferences::Shared();
  if (settings.pro_DirectConnectGameServer()) {
    const std::string chosen = preferences.GetText("username");
    m_kUserID = chosen.empty() ? settings.pro_UserName() : chosen;
    RunTask(_processGameServer());
  } else if (preferences.GetInt(LC_Helper::FIRSTLOGIN) == 1) {
    _signIn();
  } else {
    UT_ReportManagerImpl::Instance()->ReportCommonData(FunnelDataType::FDT_USERAGREEMENT, "ShowAgreementUI",
                                                       0, "0", "0");
    UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_USER_AGREENMENT");
  }
}

void UI_System_Login::OnClose() {
  UI_Base::OnClose();
  EndTasks();
  m_bConnectGameServer = false;
  _reportTime(FunnelDataType::FDT_CONNECT_GAME_SERVER_USE_TIME, "ConnectGameServerUseTime");
}

void UI_System_Login::OnDisabled() {
  if (const Ref<Pv_SceneLoaderBackGround> background = Pv_SceneLoaderBackGround::Instance())
    background->ShowOrHide(false, false);
}

void UI_System_Login::OnStep() {
  if (m_bConnectGameServer || LS_STATE != CS_CONNECT_RETURN_SUCCESS || GS_STATE != CS_NONE) return;
  m_bConnectGameServer = true;
  _processConnectGameServer();
}

void UI_System_Login::OnSetServerBtnClick() {
  const auto quit = [](engine::Value::List) { engine::App::Current().Quit(); };
  const Ref<UI_TipManager> tips = UI_TipManager::Instance();
  if (LC_Helper::RunServerCommand(m_kSetServerInput->Content())) {
    tips->ShowCommonTips("设置成功,请重启游戏!", quit, {});
    m_kSetServerInput->SetContent("");
  } else {
    tips->ShowCommonTips("设置失败,请检查指令格式并重新输入!", {}, {});
  }
}

// ---------------------------------------------------------------- signing in

void UI_System_Login::_signIn() {
  const LC_SdkManager::LoginCallback callback = engine::Bind<&UI_System_Login::_accountLoginCallback>(this);
  if (m_bVisitorOnly)
    LC_AccountController::Instance()->LoginSDK(SDK_TYPE::ST_VISITOR, callback);
  else
    LC_AccountController::Instance()->AccountLogin(callback);
}

void UI_System_Login::_accountLoginCallback(SDK_TYPE eType, std::string kToken, std::string kTokenSecret) {
  m_eSDK_Type = eType;
  m_sIdToken = std::move(kToken);
  m_sTokenSecret = std::move(kTokenSecret);
  _reportTime(FunnelDataType::FDT_SDK_AUTHORIZED_TIME, "SDKAuthorizedTime");
  m_fStartTime = Clock::Real();
  EndTask(m_kLoginRun);
  m_kLoginRun = RunTask(_processLogin());
}

// The pause after the last request is kept.
void UI_System_Login::_connectAgain() {
  m_iLS_ReconnectCount = m_iGS_ReconnectCount = 0;
  LS_STATE = GS_STATE = CS_NONE;
  m_kUserID.clear();
  m_bVisitorOnly = true;
  _signIn();
}

// ---------------------------------------------------------------- both servers

UI_System_Login::Step UI_System_Login::_nextStep(CONNECT_STATUS eState, int32_t iCount, double fStartTime,
                                                 const char* kServer) {
  switch (eState) {
    case CS_CONNECT_RETURN_ERROR:
      m_kLoginState->SetContent(LauncherText(textNotConnected));
      _showFailure(textTryLater);
      return Step::End;
    case CS_CONNECT_RETURN_FORBIDDEN:
      _showFailure(textForbidden);
      return Step::End;
    case CS_CONNECT_RETURN_SUCCESS:
      return Step::End;
    default:
      break;
  }
  const bool isConnecting = eState == CS_CONNECTING;
  const float pause = isConnecting ? CONNECT_TIME_OUT : m_fReconnectTimeInterval;
  const bool isTooEarly = fStartTime > 0 && Clock::Real() <= fStartTime + pause;
  if (isConnecting && isTooEarly) return Step::Wait;
  if (iCount >= RE_CONNECT_COUNT) return Step::GiveUp;
  if (isTooEarly) return Step::Wait;
  if (eState != CS_NONE)
    GS_GameLog::LogWarning(engine::Concat("Connect ", kServer, " server ",
                                          isConnecting ? "timeout" : "failure",
                                          " and try to re-connect it.times:", iCount));
  return Step::Connect;
}

void UI_System_Login::_giveUp(const std::string& kError) {
  m_kLoginState->SetContent(LauncherText(textNotConnected));
  GS_GameLog::LogError(kError);
  _showFailure(textTryLater);
}

void UI_System_Login::_showFailure(int32_t iTextID) {
  if (!m_kMaintancePanel->pro_Actice()) m_kConnectFaileNotice->Show(LC_DBHelper::GetString(iTextID));
}

void UI_System_Login::_showOrHideMaintancePanel(bool show, MaintanceType type) {
  m_kMaintancePanel->Owner()->SetActive(show);
  if (!show) return;
  m_kConnectFaileNotice->Hide();
  m_kMaintancePanel->SetData(type);
}

void UI_System_Login::_reportTime(FunnelDataType eType, const char* kName) const {
  const auto duration = static_cast<float>(std::max(0.0, Clock::Real() - m_fStartTime));
  if (const Ref<UT_ReportManagerImpl> telemetry = UT_ReportManagerImpl::Instance())
    telemetry->ReportCommonData(eType, kName, duration, "0", "0");
}

void Describe(engine::Class<UI_System_Login>& type) {
  using T = UI_System_Login;
  type.Base<UI_Base>()
      .Field<&T::m_kDebugNode>()
      .Field<&T::m_kLoginStateRoot>()
      .Field<&T::m_kBtnSwitchServer>()
      .Field<&T::m_kSetServerInput>()
      .Field<&T::m_kIPText>()
      .Field<&T::m_kLoginState>()
      .Field<&T::m_kLoginSlider>()
      .Field<&T::m_kClientVersion>()
      .Field<&T::m_kMaintancePanel>()
      .Field<&T::m_kConnectFaileNotice>()
      .Method<&T::OnSetServerBtnClick>();
}
