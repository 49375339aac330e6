#pragma once

#include <chrono>
#include <memory>

#include "engine/core/Task.h"
#include "launcher/ConnectStatus.h"
#include "launcher/hotupdate/GS_DownloadFile.h"
#include "launcher/hotupdate/GS_ProgressController.h"

namespace engine {
class HttpRequest;
}

// Fetches one file of a hot update, checks and unpacks it. What the update folder held before is replaced
// only by a whole new file.
class GS_HotUpdateFileLoader : public engine::Object {
 public:
  static constexpr std::chrono::seconds TIME_OUT{30};

  // An attempt fails when no byte arrives for the time.
  GS_HotUpdateFileLoader(std::string kURL, GS_DownloadFile kFile,
                         std::chrono::milliseconds timeOut = TIME_OUT);

  // Ends in every case. A failure pauses the launcher.
  engine::Task Request();

  bool pro_Finished() const { return m_bFinished; }
  GS_ProgressController::Failure pro_Failure() const { return m_eFailure; }  // of the latest attempt
  float Progress() const;                                                    // of the download, 0 to 1
  uint64_t pro_DownLoadedSize() const;

 private:
  static constexpr int32_t REPEATED_COUNT = 5;

  bool _hasSafeName() const;
  bool _checkBundleExist() const;
  bool _mayTryAgain() const;
  engine::Task _downloadHotUpdateFile();
  bool _store(std::string_view kBytes);

  const std::string m_kURL;
  const GS_DownloadFile m_kFile;
  const std::chrono::milliseconds m_kTimeOut;
  std::shared_ptr<engine::HttpRequest> m_kHttpRequest;
  bool m_bFinished = false;  // the file is there
  int32_t m_iRepeated = 0;
  CONNECT_STATUS m_eState = CONNECT_STATUS::CS_NONE;
  GS_ProgressController::Failure m_eFailure{};
  double m_fStartDownloadTime = 0;
};
