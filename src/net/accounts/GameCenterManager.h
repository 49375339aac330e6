#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/Scene.h"

// The identity that Game Center has signed for the login server. The platform side hands it to the object
// "_GameCenterManager_" by the names of two operations. Without Game Center, as here, nobody is ever
// authenticated.
class GameCenterManager : public engine::Behaviour {
 public:
  using LoginCallBack = engine::Callback<void(bool bSuccess, std::string kMessage)>;

  struct GameCenterAuthData {
    void Init(std::string pid, std::string data, std::string puk, std::string sig);
    void ReUse() { *this = {}; }
    bool IsComplete() const;

    std::string m_sPlayerId;
    std::string m_sSecretData;
    std::string m_sPublicKeyUrl;
    std::string m_sSignature;
  };

  // Made at the first call.
  static engine::Ref<GameCenterManager> GetInstance();

  void Authenticate(LoginCallBack kAnswer);
  void HandleAuthenticated(bool bSuccess);
  static bool IsGameCenterAuthenticated() { return false; }

  // ---- Called by the platform side
  void IOSGameGameCenterAuthSuccess(std::string_view kResult);  // JSON
  void IOSGameGameCenterAuthFail(std::string_view kError);

  const std::string& GetTokenJson() const { return tokenJson; }
  const std::shared_ptr<GameCenterAuthData>& GetAuthData() const { return AuthData; }

 private:
  friend void Describe(engine::Class<GameCenterManager>& type);

  void OnCreated() override;
  void _authenticateLocalUser();
  void _answerOnce(bool bSuccess, const std::string& kMessage);

  LoginCallBack loginCallBack;
  std::string tokenJson;
  std::shared_ptr<GameCenterAuthData> AuthData = std::make_shared<GameCenterAuthData>();
};
