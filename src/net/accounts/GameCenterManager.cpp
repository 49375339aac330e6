#include "net/accounts/GameCenterManager.h"

#include "app/log/GS_GameLog.h"
#include "engine/codecs/Json.h"
#include "engine/core/Class.h"
#include "engine/platform/services/MobileServices.h"

static constexpr const char* objectName = "_GameCenterManager_";

void GameCenterManager::GameCenterAuthData::Init(std::string pid, std::string data, std::string puk,
                                                 std::string sig) {
  m_sPlayerId = std::move(pid);
  m_sSecretData = std::move(data);
  m_sPublicKeyUrl = std::move(puk);
  m_sSignature = std::move(sig);
}

bool GameCenterManager::GameCenterAuthData::IsComplete() const {
  return !m_sPlayerId.empty() && !m_sSecretData.empty() && !m_sPublicKeyUrl.empty() && !m_sSignature.empty();
}

engine::Ref<GameCenterManager> GameCenterManager::GetInstance() {
  static engine::Ref<GameCenterManager> instance;
  if (!instance) instance = &engine::SceneObject::New(objectName).Add<GameCenterManager>();
  return instance;
}

void GameCenterManager::OnCreated() {
  _authenticateLocalUser();
}

void GameCenterManager::Authenticate(LoginCallBack kAnswer) {
  loginCallBack = std::move(kAnswer);
  _authenticateLocalUser();
}

void GameCenterManager::_authenticateLocalUser() {
  const auto onAnswer = [this](bool bSuccess, const std::string&) { HandleAuthenticated(bSuccess); };
  engine::MobileServices::Instance().gameCenter.SignIn({}, {this, onAnswer});
}

void GameCenterManager::HandleAuthenticated(bool bSuccess) {
  _answerOnce(false, bSuccess ? "isn't ios platform" : "Auth failed!!");
}

void GameCenterManager::_answerOnce(bool bSuccess, const std::string& kMessage) {
  const LoginCallBack answer = std::exchange(loginCallBack, {});
  answer(bSuccess, kMessage);
}

// The text proves who the player is, so no part of it goes to the log.
void GameCenterManager::IOSGameGameCenterAuthSuccess(std::string_view kResult) {
  tokenJson = kResult;
  if (kResult.empty()) {
    const std::string error = "GameCenter result token is null or empty!!";
    GS_GameLog::LogError(error);
    loginCallBack(false, error);
    return;
  }
  try {
    const engine::Json result = engine::ReadJson(kResult);
    AuthData->Init(engine::MobileServices::Instance().gameCenter.CurrentAccount().userId,
                   engine::TextOf(result.at("data")), engine::TextOf(result.at("puk")),
                   engine::TextOf(result.at("sig")));
  } catch (const std::exception&) {
    GS_GameLog::LogError("decode gamecenter result error");
    loginCallBack(false, "GameCenter auth success but result json is invalid!");
    return;
  }
  const bool complete = AuthData->IsComplete();
  loginCallBack(complete, complete ? "success" : " GameCenter auth success but result json is invalid!");
}

void GameCenterManager::IOSGameGameCenterAuthFail(std::string_view kError) {
  GS_GameLog::LogError(kError);
  _answerOnce(false, std::string(kError));
}

void Describe(engine::Class<GameCenterManager>& type) {
  using T = GameCenterManager;
  type.Base<engine::Behaviour>()
      .Method<&T::IOSGameGameCenterAuthSuccess>()
      .Method<&T::IOSGameGameCenterAuthFail>();
}
