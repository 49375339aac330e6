#pragma once

#include <string>

#include "engine/core/Singletons.h"
#include "engine/core/Task.h"
#include "net/accounts/LC_SdkManager.h"

class NW_Task;

// The platform accounts with which a player signs in: at the login, to bind one to the game's account, and to
// switch to the game's account that belongs to another.
class LC_AccountController : public engine::Object {
 public:
  // A sign-in that fails answers as a visitor, with empty texts.
  using LoginCallback = LC_SdkManager::LoginCallback;
  using RequestCallback = engine::Callback<bool(NW_Task*)>;

  static LC_AccountController* Instance() { return engine::PerGame<LC_AccountController>(); }

  void Init() {}

  // ---- Signing in
  void AccountLogin(LoginCallback kCallback);  // as the last time
  void LoginSDK(SDK_TYPE eType, LoginCallback kCallback);
  void ForceVisitorLogin();
  SDK_TYPE GetCurrentSdkType() const;
  bool IsSDKLogged(int32_t iType) const;
  void SignOutSDK(int32_t iType);
  void SignOutAll();

  // ---- The game's account
  bool IsPlatformBound(int32_t iType) const;
  bool IsBoundAnySDK() const;
  void BindPlatform(int32_t iType);
  void BindSDKPlatform(SDK_TYPE eType, const std::string& kToken, const std::string& kTokenSecret,
                       RequestCallback kCallback);
  // Starts the game again when it succeeds.
  void SwitchPlatform(int32_t iType);

  // ---- Kept from run to run
  // The kind of the last sign-in; 0 = visitor. Negative ones aren't kept.
  int32_t LastLoginAccountSDKType() const;
  void SetLastLoginAccountSDKType(int32_t iType);
  void DeleteLastLoginSDKType();
  // The game's account that this device signs in to; once there is one, only another takes its place.
  std::string BindAccoundUUID() const;
  void SetBindAccoundUUID(const std::string& kUUID);

  // The names of these preferences.
  static inline std::string BIND_ACCOUND_UUID = "BIND_ACCOUND_UUID";
  static inline std::string LAST_LOGIN_ACCOUNT_TYPE = "LAST_LOGIN_ACCOUNT_TYPE";

 protected:
  virtual void _visitorLogin(LoginCallback kCallback);
  virtual void _googleLogin(LoginCallback kCallback);
  virtual void _facebookLogin(LoginCallback kCallback);
  virtual void _twitterLogin(LoginCallback kCallback);
  virtual void _gameCenterLogin(LoginCallback kCallback);
  virtual void _finaly(SDK_TYPE eType, const std::string& kToken, const std::string& kTokenSecret,
                       const LoginCallback& kCallback);

 private:
  friend void Describe(engine::Class<LC_AccountController>& type);

  struct Credentials {
    SDK_TYPE type;
    std::string token;
    std::string secret;
  };

  // The two ways in which services sign in: some give the token later.
  void _authenticate(SDK_TYPE eType, const char* kName, LoginCallback kCallback);
  engine::Task _getIDToken(SDK_TYPE eType, LoginCallback kCallback);
  void _takeToken(const char* kName, const Credentials& kAccount, const LoginCallback& kCallback);
  void _useVisitor(SDK_TYPE eType, const LoginCallback& kCallback);
  void _restoreType();
  static Credentials _sentAccount(const NW_Task& kTask);

  void _bindLoginSDKCallback(SDK_TYPE eType, std::string kToken, std::string kTokenSecret);
  bool _bindCallback(NW_Task* kTask);

  engine::Task SwitchSDKAccount(SDK_TYPE eType);
  void _switchLoginSDKCallback(SDK_TYPE eType, std::string kToken, std::string kTokenSecret);
  bool _checkAccountCallback(NW_Task* kTask);
  void _requestSwitchAccount(Credentials kAccount);
  bool _switchAccountCallback(NW_Task* kTask);
  // Signs in to that account from now on, and starts again.
  void _acceptAccount(const std::string& kUUID, int32_t iType, int32_t iTipID);
  engine::Task _waiteAndQuit();
};
