#include "net/OBBDownloader.h"

#include "app/log/GS_GameLog.h"
#include "engine/core/Class.h"
#include "engine/platform/services/MobileServices.h"

void OBBDownloader::CheckGoogleOBB() {
  if (m_bIsDownloading) return;
  engine::ExpansionFiles& files = engine::MobileServices::Instance().expansionFiles;
  if (!files.available) return _refuse("m_obbDownloader is null");
  if (!files.folder) return _refuse("there is no folder for expansion files");
  if (!files.mainFile) {
    m_bIsDownloading = true;
    files.Fetch();
    m_bIsDownloading = false;
  }
  m_bDownloadCompleted = true;
  m_kStartGame();
}

void OBBDownloader::_refuse(std::string_view kReason) {
  GS_GameLog::LogError(kReason);
  if (m_kMissingFiles) m_kMissingFiles->SetActive(true);
}

void OBBDownloader::AddOBBStateListener(TextAction kSpeed, TextAction kTime, TextAction kProcess,
                                        engine::Callback<void(bool)> kComplete) {
  m_kDownloadOBBSpeed = std::move(kSpeed);
  m_kDownloadOBBTime = std::move(kTime);
  m_kDownloadOBBProcess = std::move(kProcess);
  m_kDownloadOBBComplete = std::move(kComplete);
}

void OBBDownloader::RemoveAllListener() {
  AddOBBStateListener({}, {}, {}, {});
  m_kStartGame = {};
}

void Describe(engine::Class<OBBDownloader>& type) {
  using T = OBBDownloader;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kMissingFiles>()
      .Method<&T::OBBDownloadSpeed>()
      .Method<&T::OBBDownloadTime>()
      .Method<&T::OBBDownloadProcess>()
      .Method<&T::OBBDownloadComplete>();
}
