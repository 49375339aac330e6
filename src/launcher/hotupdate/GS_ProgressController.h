#pragma once

#include <string>
#include <vector>

#include "engine/core/Singletons.h"
#include "launcher/hotupdate/UI_GameStartProgress.h"

// Knows how far the launcher is, shows it on the loading screen and says whether the launcher must wait.
class GS_ProgressController {
 public:
  enum class LauncherState {
    LS_NONE = -1,
    LS_GAME_START = 0,
    LS_CHECK_BUILD_TIME = 1,
    LS_READ_PACKAGE_CONFIG = 2,
    LS_START_CONNECT_CDN = 3,
    LS_DOWNLOAD_CDN_UPDATE = 4,
    LS_NEED_FORCE_UPDATE = 6,
    LS_DOWNLOAD_CDN_HOT_UPDATE_LIST = 7,
    LS_CONFIRM_HOTUPDATE = 9,
    LS_START_DOWNLOAD_HOT_UPDATE = 10,
    LS_DOWNLOADING_HOT_UPDATE = 11,
    LS_DOWNLOAD_HOT_UPDATE_FINISHED = 12,
    LS_WRITE_BUILD_CONFIG_TO_LOCAL = 13,
    LS_WRITE_BUILD_CONFIG_TO_LOCAL_FINISHED = 14,
    LS_FILE_MD5_ERROR = 21,
    LS_CDN_FINISHED = 50,
    LS_INIT_GAME_STEP_1 = 51,
    LS_INIT_GAME_STEP_2 = 52,
    LS_LAUNCHER_FINISHED = 100
  };
  enum class NetworkState {
    NS_CONNECTING = 1,
    NS_CONNECT_TIME_OUT = 2,  // an answer was empty, or a file of the update didn't come
    NS_CONNECT_ERROR = 3,     // no answer came
    NS_RECONNECTING = 4
  };

  // By the ids of their texts.
  enum class Failure : int32_t { SlowNetwork = 1007, NoRoom = 1018, DamagedFiles = 1019 };

  static GS_ProgressController* Instance() { return engine::PerGame<GS_ProgressController>(); }

  // Takes the loading screen. Without it nothing is shown, and the state stays.
  void ShowLauncherProgress();
  void LauncherFinished();

  // Progress is from 0 to 1. With an offset flag the main one is added to what the bar shows. The arguments
  // fill the state's text. Once the network has failed nothing changes any more.
  void SetState(LauncherState eState, float fCurrentStepProgress, float fMainProgress,
                bool bOffsetProgress = false, const std::vector<std::string>& args = {});
  void SetConnectState(NetworkState eState);
  void SetProgress(float fCurrentStepProgress, float fMainProgress);
  void SetProgressOffset(float fCurrentStepProgress, float fMainProgressOffset);
  void SetCurStepProgress(float fProgress);
  void SetClientVersion(const std::string& kVersion);
  float GetMainProgress() const;

  // Asks the player whether to fetch a hot update; the argument is its size as text. Other states have no
  // question.
  void ShowConfirm(LauncherState eState, engine::Callback<void(bool)> kCallback,
                   const std::vector<std::string>& args);
  // Tells the player why it stopped. The callback hears whether to try again; it is false when he would
  // rather go on, if he may.
  void ShowFailure(Failure eReason, bool bMayGoOn, engine::Callback<void(bool)> kCallback);
  // The launcher then waits for ever, or until the player tries again.
  bool HasNetworkFailed() const { return m_eNetWorkState != NetworkState::NS_CONNECTING; }
  // Whether the player, or the network, must act before the launcher goes on.
  bool PauseLauncher() const;

  LauncherState m_eCurrentState = LauncherState::LS_NONE;
  engine::Ref<UI_GameStartProgress> m_kGameStartUI;  // none: nothing is shown

 private:
  void _setStateTips(const std::vector<std::string>& args = {});

  NetworkState m_eNetWorkState = NetworkState::NS_CONNECTING;
};
