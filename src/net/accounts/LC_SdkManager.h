#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "engine/platform/services/MobileServices.h"
#include "protocol/Account.h"

namespace engine {
class SceneObject;
}

// With which platform's account a player signs in. The last two have no sign-in.
enum class SDK_TYPE : int32_t {
  ST_VISITOR = 0,
  ST_GOOGLE = 1,
  ST_FACEBOOK = 2,
  ST_TWITTER = 3,
  ST_GAME_CENTER = 4,
  ST_WE_CHAT = 5,
  ST_QQ = 6
};

// The services of the platform: sign-in, pushed messages, attribution of installs. Lives as long as the
// program, so a restart of the game keeps the present kind of sign-in.
class LC_SdkManager : public engine::Object {
 public:
  using LoginCallback = engine::Callback<void(SDK_TYPE eType, std::string kToken, std::string kTokenSecret)>;
  using FailureCallback = engine::Callback<void()>;
  using Answer = engine::Callback<void(bool bSuccess, std::string kMessage)>;

  // Stays over a restart: the services are started only once.
  static LC_SdkManager* Instance() { return engine::PerApp<LC_SdkManager>(); }

  // At each start of the game, once its stores are there.
  void Init();

  // ---- The present kind of sign-in
  bool SetSdkType(SDK_TYPE eType);  // false for one without sign-in, which changes nothing
  SDK_TYPE m_kCurSdkType() const { return _sdkType; }
  Protocol::LoginType m_kCurLoginType() const { return _loginType; }

  // ---- Signing in. Each call is answered, at once or later.
  bool IsInitialized(SDK_TYPE eType) const;
  bool LoggedSDK(SDK_TYPE eType) const;
  bool m_bTwitterLoged() const;
  // Google Play Games only; any other kind fails.
  void Authenticate(SDK_TYPE eType, const Answer& kAnswer);
  void FacebookLogin(LoginCallback kSuccess, FailureCallback kFailure);
  void TwitterLogin(LoginCallback kSuccess, FailureCallback kFailure);
  // Of the present kind; empty when there is none. Where Google gives none, its last one serves again.
  std::string GetIdToken(SDK_TYPE eType, std::string& kTokenSecret);
  // The login server has refused it.
  void ForgetGoogleToken();
  void SignOut(SDK_TYPE eType);
  // Where Google Play Games shows its pop-ups.
  void SetGravityForPopups(SDK_TYPE eType, int32_t iGravity);

  // ---- What is told about the player
  void AddAppsFlyerTutorialListener();
  void SendTutorialAppsFlyerEventToGameServer(int32_t iFirstTutorialType);
  void SendAppsFlyerEvent(const std::string& kName,
                          const engine::OrderedMap<std::string, std::string>& kValues);
  void ReportFCMTokenToServer();

  static inline std::string m_sFCMToken;  // the last one; pushed messages reach the device by it

 private:
  void _initPush();
  void _initServices();
  void _initAppsFlyer();
  void _onFacebookInit();
  void _reportFirstTimes();
  void _onPushToken(std::string kToken);
  void _onPushMessage(engine::PushService::Message kMessage);
  void _keepAnswers(SDK_TYPE eType, LoginCallback kSuccess, FailureCallback kFailure);
  void _succeed(SDK_TYPE eType, const engine::SignInService::Account& kAccount);
  void _fail(SDK_TYPE eType);

  SDK_TYPE _sdkType = SDK_TYPE::ST_VISITOR;
  Protocol::LoginType _loginType = Protocol::LoginType::LT_Visitor;
  bool _isGooglePlatformInitialized = false;
  bool _isFacebookPlatformInitialized = false;
  bool _isTwitterInitialized = false;
  bool _isInitailized = false;  // all of them, once in the program's life
  // Of the sign-in that was asked for last.
  engine::OrderedMap<SDK_TYPE, LoginCallback> m_kSDKLoginSuccessCallbackMap;
  engine::OrderedMap<SDK_TYPE, FailureCallback> m_kSDKLoginFailureCallbackMap;
  engine::Ref<engine::SceneObject> _kAppsFlyerCallbackObj;
  std::string _sAndroidIdData;
  std::string m_kGoogleToken;  // it proves who the player is, so it is never written to a file
};
