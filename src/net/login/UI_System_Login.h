#pragma once

#include <memory>
#include <string>

#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Slider.h"
#include "launcher/ConnectStatus.h"
#include "launcher/telemetry/FunnelDataType.h"
#include "net/accounts/LC_SdkManager.h"
#include "net/login/UI_System_Maintance_Notice.h"
#include "ui/core/UI_Base.h"

namespace engine {
class HttpRequest;
}
class NW_DataForm;
class UI_LoginFaileNotice;

// The login screen, and the way from the platform's sign-in into the main city. The login server names the
// game server; that one sends all that it knows of the player. Each is asked up to five times.
class UI_System_Login : public UI_Base {
 public:
  using CONNECT_STATUS = ::CONNECT_STATUS;
  using MaintanceType = UI_System_Maintance_Notice::MaintanceType;

  void OnShow(const engine::Value::List& args) override;
  void OnClose() override;

  // The platform has signed the player in. A request that is under way still counts; the next ones tell it.
  void _accountLoginCallback(SDK_TYPE eType, std::string kToken, std::string kTokenSecret);
  // Sends a developer's client to other servers; bound in the layout.
  void OnSetServerBtnClick();

  // While set, the loading screen of the main city leaves this one in front.
  static inline bool m_bLoginUIEnable = false;
  static constexpr int32_t RE_CONNECT_COUNT = 5;
  static constexpr float CONNECT_TIME_OUT = 15;

 private:
  friend void Describe(engine::Class<UI_System_Login>& type);

  void OnStep() override;
  void OnDisabled() override;

  engine::Task Dissolve();
  // Starts over as a visitor, with the count of attempts reset.
  void _connectAgain();
  void _signIn();

  // ---- The login server (UI_System_Login_LoginServer.cpp)
  engine::Task _processLogin();
  engine::Task _connectLoginServer();
  std::shared_ptr<engine::HttpRequest> _sendQuickLoginToLoginServer();
  void _takeLoginAnswer(const NW_DataForm& kForm);
  void _onTokenRejected();

  // ---- The game server (UI_System_Login_GameServer.cpp)
  void _processConnectGameServer();
  engine::Task _processGameServer();
  engine::Task _connectGameServer();
  std::shared_ptr<engine::HttpRequest> _sendGetDataToGameServer(const std::string& kUserID);
  bool _parsePlayerData(const NW_DataForm& kResponForm, bool& bForbidden);
  void _enterGame(const std::shared_ptr<NW_DataForm>& kForm);

  // ---- Both
  enum class Step { Wait, Connect, GiveUp, End };
  // What is due now; the end of a phase is shown to the player.
  Step _nextStep(CONNECT_STATUS eState, int32_t iCount, double fStartTime, const char* kServer);
  void _giveUp(const std::string& kError);
  void _showFailure(int32_t iTextID);
  void _showOrHideMaintancePanel(bool show, MaintanceType type);
  void _reportTime(FunnelDataType eType, const char* kName) const;

  // ---- Set by the layout
  engine::Ref<engine::Transform> m_kDebugNode;
  engine::Ref<engine::SceneObject> m_kLoginStateRoot;
  engine::Ref<engine::Button> m_kBtnSwitchServer;
  engine::Ref<engine::InputField> m_kSetServerInput;
  engine::Ref<engine::Text> m_kIPText;
  engine::Ref<engine::Text> m_kLoginState;
  engine::Ref<engine::Slider> m_kLoginSlider;
  engine::Ref<engine::Text> m_kClientVersion;
  engine::Ref<UI_System_Maintance_Notice> m_kMaintancePanel;
  engine::Ref<UI_LoginFaileNotice> m_kConnectFaileNotice;

  // The last sign-in.
  SDK_TYPE m_eSDK_Type = SDK_TYPE::ST_VISITOR;
  std::string m_sIdToken, m_sTokenSecret;
  bool m_bVisitorOnly = false;  // the platform's account has failed too often

  std::string m_kUserID;
  CONNECT_STATUS LS_STATE = CONNECT_STATUS::CS_NONE;
  CONNECT_STATUS GS_STATE = CONNECT_STATUS::CS_NONE;
  int32_t m_iLS_ReconnectCount = 0;
  int32_t m_iGS_ReconnectCount = 0;
  // In real time; 0 = nothing was sent yet.
  double m_fStartConnectLoginServerTime = 0;
  double m_fStartConnectGameServerTime = 0;
  double m_fStartTime = 0;  // of what telemetry measures now
  static constexpr float m_fReconnectTimeInterval = 1.5f;
  bool m_bConnectGameServer = false;
  engine::TaskHandle m_kLoginRun, m_kAttempt;
};
