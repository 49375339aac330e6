#include "net/OBBDownloader.h"

#include "engine/platform/services/MobileServices.h"

void OBBDownloader::CheckGoogleOBB() {
  if (m_bIsDownloading) return;
  engine::ExpansionFiles& files = engine::MobileServices::Instance().expansionFiles;
  if (!files.available || !files.folder) return;
  if (!files.mainFile) {
    m_bIsDownloading = true;
    files.Fetch();
    m_bIsDownloading = false;
  }
  m_bDownloadCompleted = true;
  m_kStartGame();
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
