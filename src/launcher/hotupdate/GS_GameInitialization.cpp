#include "launcher/hotupdate/GS_GameInitialization.h"

#include <algorithm>

#include "app/BuildVersion.h"
#include "app/log/GS_GameLog.h"
#include "engine/codecs/Text.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/net/HttpRequest.h"
#include "launcher/config/GS_ClientConfigManager.h"
#include "launcher/config/KeyValueText.h"
#include "launcher/hotupdate/GS_CDNManager.h"
#include "launcher/hotupdate/GS_ProgressController.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"

using engine::Concat;
using NetworkState = GS_ProgressController::NetworkState;

engine::Task GS_GameInitialization::_readConfig(GS_GameInitialization* self, double fStartTime) {
  self->m_iRepeated = 0;
  do {
    engine::Task attempt = _request(self);
    co_await attempt;
    co_await engine::Seconds(0.2f);
  } while (self->m_eState == CONNECT_STATUS::CS_CONNECT_FAILURE && self->m_iRepeated < REPEATED_COUNT);

  if (self->m_eState == CONNECT_STATUS::CS_CONNECT_RETURN_SUCCESS) {
    UT_ReportManagerImpl::Instance()->ReportCommonData(
        FunnelDataType::FDT_DOWNLOAD_INITIALIZATION_USE_TIME, "DownloadInitializationUseTime",
        static_cast<float>(std::max(0.0, engine::Clock::Real() - fStartTime)), "0", "0");
    co_return;
  }
  const bool hasAnswer = self->m_eState == CONNECT_STATUS::CS_CONNECT_RETURN_ERROR;
  GS_GameLog::LogError(
      Concat("[GS_GameInitialization.ReadConfig]::Request remote initialization config failure,",
             hasAnswer ? "return error." : "time out."));
  GS_ProgressController::Instance()->SetConnectState(hasAnswer ? NetworkState::NS_CONNECT_TIME_OUT
                                                               : NetworkState::NS_CONNECT_ERROR);
}

engine::Task GS_GameInitialization::_request(GS_GameInitialization* self) {
  ++self->m_iRepeated;
  self->m_eState = CONNECT_STATUS::CS_CONNECTING;
  const auto request =
      engine::HttpRequest::Get(Concat(GS_ClientConfigManager::Instance()->por_CDN_URL(), "/", m_kFileName));
  request->options = {.cache = false, .keepAlive = false, .timeout = std::chrono::seconds(30)};
  request->Send();
  co_await request;

  const std::shared_ptr<const engine::HttpResponse> response = request->Response();
  if (!request->Succeeded()) {
    engine::Log::Error(
        Concat("[GS_GameInitialization._request]::Download CDN 'initialization.txt' Error!!! error msg= ",
               response ? response->message
                        : " Failed to read Status Line! Retry is enabled, returning with false."));
    self->m_eState = CONNECT_STATUS::CS_CONNECT_FAILURE;
  } else if (response->body.empty()) {
    GS_GameLog::LogError(
        "[GS_GameInitialization._request]::The 'initialization.txt' download failure because content is null "
        "or empty.");
    self->m_eState = CONNECT_STATUS::CS_CONNECT_RETURN_ERROR;
  } else {
    self->_readCfg(response->body);
    self->m_eState = CONNECT_STATUS::CS_CONNECT_RETURN_SUCCESS;
  }
}

void GS_GameInitialization::_readCfg(std::string_view kText) {
  ReadKeyValues(kText,
                "[GS_GameInitialization._readCfg]::", [this](std::string_view key, std::string_view value) {
                  m_kConfigMap.Set(std::string(key), std::string(value));
                  GS_CDNManager::Instance()->SetkUpdateConfig(key, value);
                });
}

std::string GS_GameInitialization::TryGetValue(std::string_view kKey) const {
  const std::string* value = m_kConfigMap.Find(kKey);
  return value ? *value : "";
}

std::string GS_GameInitialization::pro_BundleIdentifier() const {
  const std::string* value = m_kConfigMap.Find(BundleID);
  return value ? *value : BuildVersion::pro_PackageName();
}
