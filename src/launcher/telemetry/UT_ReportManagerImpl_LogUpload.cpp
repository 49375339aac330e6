/*
 * Uploads the client's log file on request and tells the player how it went. UpLoadClientLog reads
 * the file and starts the upload; UploadClientLogCallback then shows one tip for success and
 * another for failure.
 */
#include "app/log/GS_GameLog.h"
#include "app/time/UT_TimeManager.h"
#include "engine/codecs/Text.h"
#include "engine/platform/Files.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "net/transfer/UT_CustomFileUploadManager.h"
#include "ui/core/UI_TipManager.h"

void UT_ReportManagerImpl::UpLoadClientLog() {
  UT_CustomFileUploadManager& uploads = *UT_CustomFileUploadManager::Instance();
  const std::string file = GS_GameLog::ClientLogPath();
  // With an upload under way or no file, the call ends without a tip.
  if (uploads.pro_Uplading() || !engine::Files::Exists(file)) return;
  std::string log = engine::Files::Read(file);
  if (log.empty()) return;
  uploads.RequestUpLoad(UT_CustomFileUploadManager::UploadType::UT_TEXT,
                        engine::Concat("ClientLog_", UT_TimeManager::Instance()->GetServerTime(), ".log"),
                        std::move(log), engine::Bind<&UT_ReportManagerImpl::UploadClientLogCallback>(this));
}

void UT_ReportManagerImpl::UploadClientLogCallback(bool bState, std::string /*fileName*/) {
  UI_TipManager::Instance()->RegisterTipTask(bState ? 11000490 : 20001334);
}
