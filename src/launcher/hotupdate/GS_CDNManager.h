#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Scene.h"
#include "launcher/ConnectStatus.h"
#include "launcher/hotupdate/GS_HotUpdateFileLoader.h"

// Asks the content server whether the installed content is current, and fetches what is new.
class GS_CDNManager : public engine::Behaviour {
 public:
  // What the file "initialization.txt" says of updates.
  struct UpdateConfig {
    // Other keys are ignored.
    void ReadConfig(std::string_view key, std::string_view value);
    // Whether the installed client is too old to run.
    bool pro_ForceUpdate() const;

    std::string m_kRemoteVersion;  // of the server's content
    bool m_bUseRemoteClientConfig = false;
    std::string m_kForceUpdateVersion;  // the oldest client that may run; empty: any
  };

  // The files that have changed since the package was made, as "list.txt" names them.
  struct HotUpdateListConfig {
    void ReUse() { *this = {}; }
    // Adds the rows of the text.
    void ReadConfig(std::string_view kText);

    uint64_t m_ulTotalSize = 0;
    std::vector<GS_DownloadFile> m_kFileList;
  };

  static engine::Ref<GS_CDNManager> Instance() { return engine::Single<GS_CDNManager>(); }

  // Ends when nothing is to be done, when the player is asked, or on a failure. The update that the player
  // agrees to runs on its own; GS_ProgressController::PauseLauncher tells when the launcher may go on.
  engine::Task Init(std::string kURL);
  // Ends an update that is still under way.
  void ClearCoroutine() { EndTasks(); }

  // Takes a setting of "initialization.txt".
  void SetkUpdateConfig(std::string_view key, std::string_view value) {
    m_kUpdateConfig.ReadConfig(key, value);
  }
  std::string pro_RemoteClientConfigPath() const { return _remotePath(CLIENT_CONFIG); }
  std::string pro_RemoteHotUpdateListPath() const { return _remotePath(HOT_UPDATE_FILE_LIST); }

  // ---- Files (GS_CDNManager_Files.cpp)

  // Where updated files are kept.
  static std::string pro_HotUpdateBundlePersistPath();
  // In lower case.
  static std::string Md5Sum(std::string_view bytes);
  // The name is glued to the path as it is. False, with a line in the log, when it can't be written.
  static bool WriteFile(const std::string& kPath, std::string_view kFileName, std::string_view kBytes);
  // Deletes everything in the folder but the client's log. One file goes last, so that it is there until all
  // others are gone, even if the program is killed meanwhile.
  static void ClearDirectory(const std::string& kPath, const std::string& kLast);

 private:
  friend void Describe(engine::Class<GS_CDNManager>& type);

  static constexpr const char* HOT_UPDATE_FILE_LIST = "list.txt";
  static constexpr const char* CLIENT_CONFIG = "ClientConfig.txt";
  static constexpr int32_t REPEATED_COUNT = 3;

  void OnStep() override;

  std::string _remotePath(std::string_view kName) const;
  engine::Task _downloadHotUpdateList();
  engine::Task _requestDownloadUpdateList();
  bool _mayTryAgain() const;
  void _confirmHotUpdate(bool bConfirm);
  void _startHotUpdate();
  engine::Task _downLoadHotUpdate();
  void _tellFailure(GS_ProgressController::Failure eReason);
  void _initLoader();
  void _writeBuildTimeToLocal();

  std::string m_kCDN_URL;
  UpdateConfig m_kUpdateConfig;
  HotUpdateListConfig m_kListConfig;
  std::vector<engine::Owned<GS_HotUpdateFileLoader>> m_kLoaderList;  // one for each file of the list
  CONNECT_STATUS m_eList_State = CONNECT_STATUS::CS_NONE;
  int32_t m_iDownloadListRepeated = 0;
  // In seconds since the program's start.
  double m_fStartTime = 0;
  double m_fDownloadListTime = 0;  // of the latest attempt
  double m_fStartDownloadHotFixBundleTime = 0;
};
