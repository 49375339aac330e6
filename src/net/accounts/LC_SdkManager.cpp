#include "net/accounts/LC_SdkManager.h"

#include <memory>

#include "app/BuildVersion.h"
#include "app/GameMain.h"
#include "app/log/GS_GameLog.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneObject.h"
#include "launcher/hotupdate/GS_GameInitialization.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "net/NW_NetworkManager.h"
#include "net/NW_Param.h"
#include "net/NW_Request.h"
#include "protocol/Task.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/progress/AS_BeginnerTutorial.h"

using engine::Concat;
using engine::MobileServices;
using engine::PushService;
using engine::SignInService;
using enum SDK_TYPE;

static MobileServices& Services() {
  return MobileServices::Instance();
}

// ---------------------------------------------------------------- the start

void LC_SdkManager::Init() {
  m_kSDKLoginSuccessCallbackMap.Clear();
  m_kSDKLoginFailureCallbackMap.Clear();
  AddAppsFlyerTutorialListener();
  _initPush();
  if (!_isInitailized) _initServices();
  _isInitailized = true;
}

void LC_SdkManager::_initPush() {
  try {
    PushService& push = Services().push;
    switch (push.Check()) {
      case PushService::State::Ready:
        push.onToken.Add(engine::Bind<&LC_SdkManager::_onPushToken>(this));
        push.onMessage.Add(engine::Bind<&LC_SdkManager::_onPushMessage>(this));
        break;
      case PushService::State::UpdateNeeded:
        engine::Log::Info("Check Google service: update needed");
        break;
      case PushService::State::InstallationNeeded:
        engine::Log::Info("Check Google service: Instalation needed");
        break;
    }
  } catch (const std::exception&) {
    GS_GameLog::LogError("try firebase init error");
  }
}

void LC_SdkManager::_initServices() {
  SignInService& google = Services().googlePlay;
  google.Start({"email", "server auth code, refreshed", "id token"});
  google.Tell("SetDebugLog", {"off"});
  google.Tell("Activate");
  _isGooglePlatformInitialized = true;

  _initAppsFlyer();

  SignInService& facebook = Services().facebook;
  if (!facebook.IsStarted()) facebook.Start({}, {this, [this](bool, std::string) { _onFacebookInit(); }});

  if (!Services().twitter.IsStarted()) Services().twitter.Start({});
  _isTwitterInitialized = true;
}

void LC_SdkManager::_initAppsFlyer() {
  AddAppsFlyerTutorialListener();
  // The service calls back by this name.
  static constexpr const char* _sAppsFlyerCallbackName = "AppsFlyerTrackerCallbacks";
  _kAppsFlyerCallbackObj = &engine::SceneObject::New(_sAppsFlyerCallbackName);

  const std::string _sAppsFlyerDevKey = GS_GameInitialization::Instance()->TryGetValue("AppsFlyerDevKey");
  engine::AttributionService& attribution = Services().attribution;
  attribution.Tell("SetDeveloperKey", {_sAppsFlyerDevKey});
  attribution.Tell("SetDebug", {"on"});
  attribution.Tell("SetCollectsImei", {"on"});
  attribution.Tell("SetApplication", {BuildVersion::pro_PackageName()});
  attribution.Tell("Start", {_sAppsFlyerDevKey, _sAppsFlyerCallbackName});
  if (const std::optional<std::string> id = Services().ids.AndroidId()) {
    _sAndroidIdData = *id;
    attribution.Tell("SetAndroidId", {_sAndroidIdData});
  } else {
    GS_GameLog::LogError("_getandroid id data error");
  }
}

void LC_SdkManager::_onFacebookInit() {
  if (!Services().facebook.IsStarted()) {
    GS_GameLog::LogError("Failed to Initialize the Facebook SDK");
    return;
  }
  Services().facebook.Tell("ActivateApp");
  _isFacebookPlatformInitialized = true;
}

// ---------------------------------------------------------------- signing in

bool LC_SdkManager::SetSdkType(SDK_TYPE eType) {
  if (eType < ST_VISITOR || eType > ST_GAME_CENTER) return false;
  _sdkType = eType;
  _loginType = static_cast<Protocol::LoginType>(static_cast<int32_t>(eType) + 1);
  return true;
}

bool LC_SdkManager::IsInitialized(SDK_TYPE eType) const {
  switch (eType) {
    case ST_GOOGLE:
      return _isGooglePlatformInitialized;
    case ST_FACEBOOK:
      return Services().facebook.IsStarted();
    default:
      return eType == ST_TWITTER;  // starts by itself when it is needed
  }
}

bool LC_SdkManager::LoggedSDK(SDK_TYPE eType) const {
  switch (eType) {
    case ST_GOOGLE:
      return Services().googlePlay.IsSignedIn();
    case ST_FACEBOOK:
      return Services().facebook.IsSignedIn();
    default:
      return eType == ST_TWITTER && m_bTwitterLoged();
  }
}

bool LC_SdkManager::m_bTwitterLoged() const {
  const SignInService::Account session = Services().twitter.CurrentAccount();
  return _isTwitterInitialized && !session.userName.empty() && !session.token.empty() &&
         !session.secret.empty();
}

void LC_SdkManager::Authenticate(SDK_TYPE eType, const Answer& kAnswer) {
  if (eType != _sdkType || eType == ST_VISITOR) {
    const std::string error =
        "please switch current sdk type to target sdktype before, using method: SetSdkType(...)";
    GS_GameLog::LogError(error);
    kAnswer(false, error);
  } else if (eType != ST_GOOGLE) {
    kAnswer(false, "not available on this device");
  } else {
    Services().googlePlay.SignIn({}, kAnswer);
  }
}

void LC_SdkManager::SetGravityForPopups(SDK_TYPE eType, int32_t iGravity) {
  if (eType == ST_GOOGLE && eType == _sdkType)
    Services().googlePlay.Tell("SetGravityForPopups", {std::to_string(iGravity)});
}

void LC_SdkManager::_keepAnswers(SDK_TYPE eType, LoginCallback kSuccess, FailureCallback kFailure) {
  m_kSDKLoginSuccessCallbackMap.Clear();
  m_kSDKLoginFailureCallbackMap.Clear();
  m_kSDKLoginSuccessCallbackMap[eType] = std::move(kSuccess);
  m_kSDKLoginFailureCallbackMap[eType] = std::move(kFailure);
}

void LC_SdkManager::_succeed(SDK_TYPE eType, const SignInService::Account& kAccount) {
  const LoginCallback* answer = m_kSDKLoginSuccessCallbackMap.Find(eType);
  if (!answer) return;
  const LoginCallback callback = *answer;  // it may start another sign-in
  callback(eType, kAccount.token, eType == ST_TWITTER ? kAccount.secret : std::string());
}

void LC_SdkManager::_fail(SDK_TYPE eType) {
  const FailureCallback* answer = m_kSDKLoginFailureCallbackMap.Find(eType);
  if (!answer) return;
  const FailureCallback callback = *answer;
  callback();
}

void LC_SdkManager::FacebookLogin(LoginCallback kSuccess, FailureCallback kFailure) {
  _keepAnswers(ST_FACEBOOK, std::move(kSuccess), std::move(kFailure));
  SignInService& facebook = Services().facebook;
  if (!facebook.IsStarted()) {
    GS_GameLog::LogError("Can not login facebook sdk,please initialized sdk first.");
    _fail(ST_FACEBOOK);
  } else if (facebook.IsSignedIn()) {
    _succeed(ST_FACEBOOK, facebook.CurrentAccount());
  } else {
    const auto onAnswer = [this, &facebook](bool bSuccess, const std::string& kMessage) {
      if (!bSuccess && !kMessage.empty()) GS_GameLog::LogError("facebook login error:" + kMessage);
      if (facebook.IsSignedIn()) return _succeed(ST_FACEBOOK, facebook.CurrentAccount());
      GS_GameLog::LogError("User cancelled login");
      _fail(ST_FACEBOOK);
    };
    facebook.SignIn({"public_profile", "email", "user_friends"}, {this, onAnswer});
  }
}

void LC_SdkManager::TwitterLogin(LoginCallback kSuccess, FailureCallback kFailure) {
  _keepAnswers(ST_TWITTER, std::move(kSuccess), std::move(kFailure));
  SignInService& twitter = Services().twitter;
  if (!_isTwitterInitialized) {
    twitter.Start({});
    _isTwitterInitialized = true;
  } else if (m_bTwitterLoged()) {
    return _succeed(ST_TWITTER, twitter.CurrentAccount());
  }
  const auto onAnswer = [this, &twitter](bool bSuccess, const std::string& kMessage) {
    if (bSuccess) return _succeed(ST_TWITTER, twitter.CurrentAccount());
    GS_GameLog::LogError("Twitter SDK login error code:0|error message:" + kMessage);
    _fail(ST_TWITTER);
  };
  twitter.SignIn({}, {this, onAnswer});
}

std::string LC_SdkManager::GetIdToken(SDK_TYPE eType, std::string& kTokenSecret) {
  kTokenSecret.clear();
  if (eType != _sdkType) return {};
  if (eType == ST_FACEBOOK) return Services().facebook.CurrentAccount().token;
  if (eType == ST_TWITTER) {
    const SignInService::Account session = Services().twitter.CurrentAccount();
    if (!session.token.empty()) kTokenSecret = session.secret;
    return session.token;
  }
  if (eType != ST_GOOGLE) return {};
  const std::string token = Services().googlePlay.CurrentAccount().token;
  if (!token.empty()) m_kGoogleToken = token;
  return m_kGoogleToken;
}

void LC_SdkManager::ForgetGoogleToken() {
  m_kGoogleToken.clear();
  engine::Preferences::Shared().Delete("GOOGLE_LOCAL_IDTOKEN");  // where it was kept once
}

void LC_SdkManager::SignOut(SDK_TYPE eType) {
  SignInService& google = Services().googlePlay;
  SignInService& facebook = Services().facebook;
  if (eType == ST_GOOGLE && _isGooglePlatformInitialized && google.IsSignedIn()) google.SignOut();
  if (eType == ST_FACEBOOK && _isFacebookPlatformInitialized && facebook.IsSignedIn()) facebook.SignOut();
  if (eType == ST_TWITTER && _isTwitterInitialized) Services().twitter.SignOut();
}

// ---------------------------------------------------------------- what is told about the player

static void SendToGameServer(const char* name, NW_Param::Field field) {
  if (NW_NetworkManager::Instance()) NW_Request::Send(name, {std::move(field)});
}

void LC_SdkManager::AddAppsFlyerTutorialListener() {
  if (Store<AS_BeginnerTutorial>())
    Store<AS_BeginnerTutorial>()->AddNotify(engine::Bind<&LC_SdkManager::_reportFirstTimes>(this));
}

void LC_SdkManager::SendAppsFlyerEvent(const std::string& kName,
                                       const engine::OrderedMap<std::string, std::string>& kValues) {
  Services().attribution.SendEvent(kName, kValues);
}

// As long as a count is 1, each change of the store tells of it again.
void LC_SdkManager::_reportFirstTimes() {
  using enum Protocol::FirstTutorialType;
  const engine::Ref<GameMain> game = GameMain::Instance();
  if (!Store<AS_BeginnerTutorial>()) return;
  const auto firstTimes = Store<AS_BeginnerTutorial>()->m_kFirstTutorialMap;
  const std::string created = engine::ToText(Store<AS_UserInfo>()->GetCreateRoleTime());
  const std::string user = engine::ToText(game->GetPlayerId());
  for (const auto& [type, count] : firstTimes) {
    if (count != 1) continue;
    const auto kind = static_cast<Protocol::FirstTutorialType>(type);
    engine::OrderedMap<std::string, std::string> values;
    const char* name = nullptr;
    if (kind == FTT_USER_RENAME) {
      name = "af_first_rename";
      values["af_server_id"] = engine::ToText(Store<AS_UserInfo>()->ServerID());
    } else if (kind == FTT_JOIN_LEAGUE) {
      name = "af_first_join_alliance";
    } else if (kind == FTT_CREATE_LEAGUE) {
      name = "af_first_create_alliance";
    } else {
      continue;
    }
    values["af_date_a"] = created;
    values["af_customer_user_id"] = user;
    SendAppsFlyerEvent(name, values);
    SendTutorialAppsFlyerEventToGameServer(static_cast<int32_t>(type));
  }
}

void LC_SdkManager::SendTutorialAppsFlyerEventToGameServer(int32_t iFirstTutorialType) {
  SendToGameServer("addfirsttutorialtimes", NW_Param::UInt("tutorialtype", iFirstTutorialType));
}

void LC_SdkManager::_onPushToken(std::string kToken) {
  if (kToken.empty()) {
    GS_GameLog::LogError("firebase token is invalid");
    return;
  }
  m_sFCMToken = std::move(kToken);
  ReportFCMTokenToServer();
}

void LC_SdkManager::ReportFCMTokenToServer() {
  if (!m_sFCMToken.empty()) SendToGameServer("UploadFcmToken", NW_Param::String("Token", m_sFCMToken));
}

void LC_SdkManager::_onPushMessage(PushService::Message kMessage) {
  try {
    UT_ReportManagerImpl::Instance()->ReportCommonData(FunnelDataType::FDT_FCM_MESSAGE, " FCM_Massage", 0,
                                                       kMessage.id, engine::ToText(kMessage.opened));
    engine::Log::Info(Concat("Received a new message from:", kMessage.sender, ",title: ", kMessage.title,
                             ",body:", kMessage.body, ",error:", kMessage.error, " "));
  } catch (const std::exception& error) {
    GS_GameLog::LogError(Concat("parse firebase message error{0}: ", error.what()));
  }
}
