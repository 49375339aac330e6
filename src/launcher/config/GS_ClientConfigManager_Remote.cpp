// The content server's copy of the client's settings.
#include "app/log/GS_GameLog.h"
#include "engine/net/HttpRequest.h"
#include "launcher/config/GS_ClientConfigManager.h"
#include "launcher/hotupdate/GS_ProgressController.h"

engine::Task GS_ClientConfigManager::ReadRemoteClientConfig(std::string kRemotePath) {
  return ReadRemote(this, std::move(kRemotePath));
}

engine::Task GS_ClientConfigManager::ReadRemote(GS_ClientConfigManager* self, std::string address) {
  while (self->m_eState != CONNECT_STATUS::CS_CONNECT_RETURN_SUCCESS) {
    if (self->m_iRepeated >= REPEATED_COUNT && self->m_eState != CONNECT_STATUS::CS_CONNECTING) {
      GS_GameLog::LogError(
          "[GS_ClientConfigManager.ReadRemoteClientConfig]::Request remote 'ClientConfig.txt' config "
          "failure,time out.");
      GS_ProgressController::Instance()->SetConnectState(
          GS_ProgressController::NetworkState::NS_CONNECT_ERROR);
      co_return;
    }
    if (self->m_eState != CONNECT_STATUS::CS_CONNECTING) {
      engine::Task load = _loadRemoteClientConfig(self, address);
      co_await load;
    }
    co_await engine::Seconds(0.2f);
  }
}

engine::Task GS_ClientConfigManager::_loadRemoteClientConfig(GS_ClientConfigManager* self,
                                                             std::string address) {
  self->m_eState = CONNECT_STATUS::CS_CONNECTING;
  ++self->m_iRepeated;
  const std::shared_ptr<engine::HttpRequest> request = engine::StartWebRequest(address);
  co_await request;
  if (request->Succeeded()) {
    self->_parseFile(request->Response()->body, true);
    self->m_eState = CONNECT_STATUS::CS_CONNECT_RETURN_SUCCESS;
    co_return;
  }
  GS_GameLog::LogError(
      "[GS_ClientConfigManager._loadRemoteClientConfig]::Load remote 'ClientConfig' error,error code=" +
      request->ErrorText());
  self->m_eState = CONNECT_STATUS::CS_CONNECT_FAILURE;
}
