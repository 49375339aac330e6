#include "net/accounts/LC_AccountController.h"

#include "app/GameMain.h"
#include "app/log/GS_GameLog.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/platform/Preferences.h"
#include "net/NW_NetworkManager.h"
#include "net/NW_Param.h"
#include "net/NW_Request.h"
#include "stores/player/AS_Account.h"
#include "ui/core/UI_TipManager.h"

using engine::Preferences;
using engine::Ref;
using engine::Seconds;
using engine::Task;
using enum SDK_TYPE;

static LC_SdkManager& Sdk() {
  return *LC_SdkManager::Instance();
}

static void ShowTip(int32_t id) {
  if (const Ref<UI_TipManager> tips = UI_TipManager::Instance()) tips->RegisterTipTask(id);
}

// ---------------------------------------------------------------- kept from run to run

int32_t LC_AccountController::LastLoginAccountSDKType() const {
  Preferences& preferences = Preferences::Shared();
  if (!preferences.Has(LAST_LOGIN_ACCOUNT_TYPE)) return 0;
  const int32_t type = preferences.GetInt(LAST_LOGIN_ACCOUNT_TYPE);
  if (type > 0) return type;
  preferences.Delete(LAST_LOGIN_ACCOUNT_TYPE);
  preferences.Save();
  return 0;
}

void LC_AccountController::SetLastLoginAccountSDKType(int32_t iType) {
  if (iType < 0) return;
  Preferences::Shared().SetInt(LAST_LOGIN_ACCOUNT_TYPE, iType);
  Preferences::Shared().Save();
}

void LC_AccountController::DeleteLastLoginSDKType() {
  Preferences::Shared().Delete(LAST_LOGIN_ACCOUNT_TYPE);
  Preferences::Shared().Save();
}

std::string LC_AccountController::BindAccoundUUID() const {
  return Preferences::Shared().GetText(BIND_ACCOUND_UUID);
}

void LC_AccountController::SetBindAccoundUUID(const std::string& kUUID) {
  if (kUUID.empty()) return;
  Preferences::Shared().SetText(BIND_ACCOUND_UUID, kUUID);
  Preferences::Shared().Save();
}

// ---------------------------------------------------------------- signing in

void LC_AccountController::AccountLogin(LoginCallback kCallback) {
  LoginSDK(static_cast<SDK_TYPE>(LastLoginAccountSDKType()), std::move(kCallback));
}

void LC_AccountController::LoginSDK(SDK_TYPE eType, LoginCallback kCallback) {
  switch (eType) {
    case ST_GOOGLE:
      return _googleLogin(std::move(kCallback));
    case ST_FACEBOOK:
      return _facebookLogin(std::move(kCallback));
    case ST_TWITTER:
      return _twitterLogin(std::move(kCallback));
    case ST_GAME_CENTER:
      return _gameCenterLogin(std::move(kCallback));
    default:  // also a kind without sign-in, or whoever waits would wait forever
      return _visitorLogin(std::move(kCallback));
  }
}

void LC_AccountController::_visitorLogin(LoginCallback kCallback) {
  ForceVisitorLogin();
  _finaly(ST_VISITOR, "", "", kCallback);
}

void LC_AccountController::_finaly(SDK_TYPE eType, const std::string& kToken, const std::string& kTokenSecret,
                                   const LoginCallback& kCallback) {
  kCallback(eType, kToken, kTokenSecret);
}

void LC_AccountController::_useVisitor(SDK_TYPE eType, const LoginCallback& kCallback) {
  Sdk().SignOut(eType);
  _visitorLogin(kCallback);
}

void LC_AccountController::_googleLogin(LoginCallback kCallback) {
  _authenticate(ST_GOOGLE, "Google", std::move(kCallback));
}

void LC_AccountController::_gameCenterLogin(LoginCallback kCallback) {
  _authenticate(ST_GAME_CENTER, "GameCenter", std::move(kCallback));
}

void LC_AccountController::_authenticate(SDK_TYPE eType, const char* kName, LoginCallback kCallback) {
  static constexpr int32_t top = 48;
  const auto onAnswer = [=, this](bool bSuccess, const std::string& kMessage) {
    if (bSuccess) {
      Sdk().SetGravityForPopups(eType, top);
      UT_CoroutineManager::Instance()->StartCast(_getIDToken(eType, kCallback));
      return;
    }
    GS_GameLog::LogError(std::string(kName) + " authenticate failed: " + kMessage + ",  use visitor login");
    _useVisitor(eType, kCallback);
  };
  Sdk().SetSdkType(eType);
  Sdk().Authenticate(eType, {this, onAnswer});
}

Task LC_AccountController::_getIDToken(SDK_TYPE eType, LoginCallback kCallback) {
  const double start = engine::Clock::Now();
  for (int tries = 0; tries < 4 && engine::Clock::Now() - start <= 3; ++tries) {
    std::string secret;
    const std::string token = Sdk().GetIdToken(eType, secret);
    if (!token.empty()) {
      _finaly(eType, token, secret, kCallback);
      co_return;
    }
    co_await Seconds(1);
  }
  _useVisitor(eType, kCallback);
}

void LC_AccountController::_facebookLogin(LoginCallback kCallback) {
  Sdk().SetSdkType(ST_FACEBOOK);
  if (!Sdk().IsInitialized(ST_FACEBOOK)) return _useVisitor(ST_FACEBOOK, kCallback);
  Sdk().FacebookLogin({this,
                       [=, this](SDK_TYPE eType, const std::string& kToken, const std::string& kSecret) {
                         _takeToken("FaceBook", {eType, kToken, kSecret}, kCallback);
                       }},
                      {this, [=, this] { _useVisitor(ST_FACEBOOK, kCallback); }});
}

void LC_AccountController::_twitterLogin(LoginCallback kCallback) {
  Sdk().SetSdkType(ST_TWITTER);
  Sdk().TwitterLogin({this,
                      [=, this](SDK_TYPE eType, const std::string& kToken, const std::string& kSecret) {
                        _takeToken("Twitter", {eType, kToken, kSecret}, kCallback);
                      }},
                     {this, [=, this] { _useVisitor(ST_TWITTER, kCallback); }});
}

void LC_AccountController::_takeToken(const char* kName, const Credentials& kAccount,
                                      const LoginCallback& kCallback) {
  if (!kAccount.token.empty()) return _finaly(kAccount.type, kAccount.token, kAccount.secret, kCallback);
  GS_GameLog::LogWarning(std::string(kName) +
                         " SDK Login Return success but token is null or empty, use visitor login.");
  _useVisitor(kAccount.type, kCallback);
}

void LC_AccountController::ForceVisitorLogin() {
  Sdk().SetSdkType(ST_VISITOR);
}

SDK_TYPE LC_AccountController::GetCurrentSdkType() const {
  return Sdk().m_kCurSdkType();
}

bool LC_AccountController::IsSDKLogged(int32_t iType) const {
  return Sdk().LoggedSDK(static_cast<SDK_TYPE>(iType));
}

void LC_AccountController::SignOutSDK(int32_t iType) {
  Sdk().SignOut(static_cast<SDK_TYPE>(iType));
}

void LC_AccountController::SignOutAll() {
  for (const SDK_TYPE type : {ST_GOOGLE, ST_FACEBOOK, ST_TWITTER}) Sdk().SignOut(type);
}

void LC_AccountController::_restoreType() {
  Sdk().SetSdkType(static_cast<SDK_TYPE>(LastLoginAccountSDKType()));
}

// ---------------------------------------------------------------- the game's account

static Ref<AS_Account> Account() {
  return Store<AS_Account>();
}

bool LC_AccountController::IsPlatformBound(int32_t iType) const {
  const Ref<AS_Account> account = Account();
  return account && account->IsSDKBound(iType);
}

bool LC_AccountController::IsBoundAnySDK() const {
  const Ref<AS_Account> account = Account();
  return account && account->IsBoundAnySDK();
}

enum class ControlType : uint32_t { Bind = 1, Query = 2, Switch = 3 };

static void HandleAccount(ControlType control, SDK_TYPE type, const std::string& token,
                          const std::string& secret, LC_AccountController::RequestCallback callback) {
  NW_Params params = {NW_Param::UInt("ctrl_type", control)};
  if (control == ControlType::Switch)
    params.push_back(NW_Param::String("account_name", NW_NetworkManager::Instance()->m_kUserID));
  params.push_back(NW_Param::UInt("account_type", type));
  params.push_back(NW_Param::String("id_token", token));
  params.push_back(NW_Param::String("secret", secret));
  NW_Request::Send("handleAccount", std::move(params), std::move(callback));
}

LC_AccountController::Credentials LC_AccountController::_sentAccount(const NW_Task& kTask) {
  const NW_DataForm& sent = *kTask.kRequestCacheData();
  return {static_cast<SDK_TYPE>(sent.GetUint32("account_type")), sent.GetString("id_token"),
          sent.GetString("secret")};
}

void LC_AccountController::BindPlatform(int32_t iType) {
  if (iType == 0) return;
  SignOutSDK(iType);
  LoginSDK(static_cast<SDK_TYPE>(iType), engine::Bind<&LC_AccountController::_bindLoginSDKCallback>(this));
}

void LC_AccountController::_bindLoginSDKCallback(SDK_TYPE eType, std::string kToken,
                                                 std::string kTokenSecret) {
  if (eType == ST_VISITOR) return;
  if (kToken.empty()) return _restoreType();
  BindSDKPlatform(eType, kToken, kTokenSecret, engine::Bind<&LC_AccountController::_bindCallback>(this));
}

void LC_AccountController::BindSDKPlatform(SDK_TYPE eType, const std::string& kToken,
                                           const std::string& kTokenSecret, RequestCallback kCallback) {
  HandleAccount(ControlType::Bind, eType, kToken, kTokenSecret, std::move(kCallback));
}

bool LC_AccountController::_bindCallback(NW_Task* kTask) {
  using enum Protocol::AccountBindResult;
  if (!NW_Request::IsAccepted(*kTask)) {
    _restoreType();
    return true;
  }
  switch (static_cast<Protocol::AccountBindResult>(kTask->m_kResponseData->GetUint32("bind_result"))) {
    case BindResultOK:
      ShowTip(11000493);
      SetLastLoginAccountSDKType(static_cast<int32_t>(_sentAccount(*kTask).type));
      break;
    case BindResultBindedError:
      _restoreType();
      ShowTip(11000492);
      break;
    case BindResultTokenError:
      _restoreType();
      break;
    default:
      break;
  }
  return true;
}

void LC_AccountController::SwitchPlatform(int32_t iType) {
  SignOutAll();
  UT_CoroutineManager::Instance()->StartCast(SwitchSDKAccount(static_cast<SDK_TYPE>(iType)));
}

Task LC_AccountController::SwitchSDKAccount(SDK_TYPE eType) {
  for (int checks = 0; checks < 3; ++checks) {
    co_await Seconds(1);
    if (!Sdk().IsInitialized(eType) || Sdk().LoggedSDK(eType)) continue;
    LoginSDK(eType, engine::Bind<&LC_AccountController::_switchLoginSDKCallback>(this));
    co_return;
  }
  ShowTip(20001823);
}

void LC_AccountController::_switchLoginSDKCallback(SDK_TYPE eType, std::string kToken,
                                                   std::string kTokenSecret) {
  if (eType == ST_VISITOR || kToken.empty()) return _restoreType();
  HandleAccount(ControlType::Query, eType, kToken, kTokenSecret,
                engine::Bind<&LC_AccountController::_checkAccountCallback>(this));
}

bool LC_AccountController::_checkAccountCallback(NW_Task* kTask) {
  using enum Protocol::AccountBindQueryResult;
  if (!NW_Request::IsAccepted(*kTask)) {
    _restoreType();
    return true;
  }
  const Credentials account = _sentAccount(*kTask);
  const int32_t type = static_cast<int32_t>(account.type);
  const auto ask = [this](int32_t iTextID, std::function<void()> kConfirmed) {
    UI_TipManager::Instance()->ShowCommonTips(iTextID, {this, [=](engine::Value::List) { kConfirmed(); }},
                                              {});
  };
  switch (static_cast<Protocol::AccountBindQueryResult>(kTask->m_kResponseData->GetUint32("query_result"))) {
    case QueryResultNotBound:
      ask(IsBoundAnySDK() ? 11000496 : 20001177, [=, this] { _requestSwitchAccount(account); });
      break;
    case QueryResultBound: {
      const std::string uuid = kTask->m_kResponseData->GetString("uuid");
      if (uuid.empty())
        _restoreType();
      else if (IsBoundAnySDK())
        _acceptAccount(uuid, type, 11000494);
      else  // nobody could come back to the present one
        ask(20001176, [=, this] { _acceptAccount(uuid, type, 11000494); });
      break;
    }
    case QueryResultBoundWithSelf:
      _acceptAccount("", type, 11000494);
      break;
    default:
      break;
  }
  return true;
}

void LC_AccountController::_requestSwitchAccount(Credentials kAccount) {
  HandleAccount(ControlType::Switch, kAccount.type, kAccount.token, kAccount.secret,
                engine::Bind<&LC_AccountController::_switchAccountCallback>(this));
}

bool LC_AccountController::_switchAccountCallback(NW_Task* kTask) {
  const NW_DataForm& answer = *kTask->m_kResponseData;
  const bool switched = NW_Request::IsAccepted(*kTask) &&
                        answer.GetUint32("switch_result") ==
                            static_cast<uint32_t>(Protocol::AccountSwitchResult::SwitchResultSucceed);
  const std::string uuid = switched ? answer.GetString("uuid") : std::string();
  if (!uuid.empty()) {
    _acceptAccount(uuid, static_cast<int32_t>(_sentAccount(*kTask).type), 11000495);
    return true;
  }
  if (switched) GS_GameLog::LogError("Error!!! switch account error,new accound uuid is invalid.");
  _restoreType();
  return true;
}

void LC_AccountController::_acceptAccount(const std::string& kUUID, int32_t iType, int32_t iTipID) {
  SetBindAccoundUUID(kUUID);
  SetLastLoginAccountSDKType(iType);
  ShowTip(iTipID);
  UT_CoroutineManager::Instance()->StartCast(_waiteAndQuit());
}

Task LC_AccountController::_waiteAndQuit() {
  co_await Seconds(1.5f);
  UT_CoroutineManager::Instance()->StartCast(GameMain::UnloadAll());
}

void Describe(engine::Class<LC_AccountController>& type) {
  using T = LC_AccountController;
  type.Scriptable()
      .StaticProperty<&T::Instance>()
      .Static<&T::BIND_ACCOUND_UUID>()
      .Static<&T::LAST_LOGIN_ACCOUNT_TYPE>()
      .Property<&T::LastLoginAccountSDKType, &T::SetLastLoginAccountSDKType>()
      .Property<&T::BindAccoundUUID, &T::SetBindAccoundUUID>()
      .Method<&T::Init>()
      .Method<&T::AccountLogin>()
      .Method<&T::LoginSDK>()
      .Method<&T::ForceVisitorLogin>()
      .Method<&T::GetCurrentSdkType>()
      .Method<&T::IsSDKLogged>()
      .Method<&T::SignOutSDK>()
      .Method<&T::SignOutAll>()
      .Method<&T::IsPlatformBound>()
      .Method<&T::IsBoundAnySDK>()
      .Method<&T::BindPlatform>()
      .Method<&T::BindSDKPlatform>()
      .Method<&T::SwitchPlatform>()
      .Method<&T::DeleteLastLoginSDKType>();
}
