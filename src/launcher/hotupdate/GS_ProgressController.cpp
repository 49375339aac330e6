#include "launcher/hotupdate/GS_ProgressController.h"

#include "app/scenes/Pv_SceneLoader.h"
#include "app/scenes/Pv_SceneLoaderUtils.h"
#include "engine/codecs/Text.h"
#include "launcher/hotupdate/GS_GameStartLangauge.h"
#include "launcher/hotupdate/GS_Utility.h"
#include "util/UT_Math.h"

namespace {

using LauncherState = GS_ProgressController::LauncherState;

std::string Text(int32_t id) {
  return GS_GameStartLangauge::Instance()->GetString(id);
}

std::string SizeText(const std::string& bytes) {
  return GS_Utility::GetFileSizeStr(UT_Math::ParseULong(bytes));
}

std::string TipOf(LauncherState state, const std::vector<std::string>& args) {
  switch (state) {
    case LauncherState::LS_GAME_START:
    case LauncherState::LS_CHECK_BUILD_TIME:
    case LauncherState::LS_READ_PACKAGE_CONFIG:
      return Text(1001);
    case LauncherState::LS_START_CONNECT_CDN:
    case LauncherState::LS_DOWNLOAD_CDN_UPDATE:
    case LauncherState::LS_DOWNLOAD_CDN_HOT_UPDATE_LIST:
    case LauncherState::LS_START_DOWNLOAD_HOT_UPDATE:
      return Text(1002);
    case LauncherState::LS_DOWNLOADING_HOT_UPDATE:
      return args.size() < 2 ? "" : engine::Concat(Text(1003), SizeText(args[0]), "/", SizeText(args[1]));
    case LauncherState::LS_DOWNLOAD_HOT_UPDATE_FINISHED:
    case LauncherState::LS_WRITE_BUILD_CONFIG_TO_LOCAL:
    case LauncherState::LS_WRITE_BUILD_CONFIG_TO_LOCAL_FINISHED:
      return Text(1004);
    case LauncherState::LS_CDN_FINISHED:
    case LauncherState::LS_INIT_GAME_STEP_1:
    case LauncherState::LS_INIT_GAME_STEP_2:
      return Text(1005);
    case LauncherState::LS_LAUNCHER_FINISHED:
      return Text(1006);
    default:
      return "";
  }
}

}  // namespace

void GS_ProgressController::ShowLauncherProgress() {
  const engine::Ref<Pv_SceneLoader> loader = Pv_SceneLoaderUtils::GetLoader();
  if (!loader) return;
  loader->ManualInitLoadingBar();
  m_kGameStartUI = loader->m_kLauncherProgressUI;
}

void GS_ProgressController::LauncherFinished() {
  if (const engine::Ref<Pv_SceneLoader> loader = Pv_SceneLoaderUtils::GetLoader()) loader->LauncherFinished();
  m_kGameStartUI = {};
}

void GS_ProgressController::SetState(LauncherState eState, float fCurrentStepProgress, float fMainProgress,
                                     bool bOffsetProgress, const std::vector<std::string>& args) {
  if (!m_kGameStartUI || HasNetworkFailed()) return;
  m_eCurrentState = eState;
  if (bOffsetProgress)
    SetProgressOffset(fCurrentStepProgress, fMainProgress);
  else
    SetProgress(fCurrentStepProgress, fMainProgress);
  _setStateTips(args);
}

void GS_ProgressController::SetConnectState(NetworkState eState) {
  m_eNetWorkState = eState;
  _setStateTips();
}

void GS_ProgressController::_setStateTips(const std::vector<std::string>& args) {
  if (!m_kGameStartUI) return;
  if (m_eNetWorkState == NetworkState::NS_CONNECT_ERROR) {
    m_kGameStartUI->SetText(Text(1008));
    m_kGameStartUI->ShowConnectErrorPopup();
  } else if (m_eNetWorkState == NetworkState::NS_CONNECT_TIME_OUT) {
    m_kGameStartUI->SetText(Text(1007));
  } else {
    m_kGameStartUI->SetText(TipOf(m_eCurrentState, args));
    if (m_eCurrentState == LauncherState::LS_NEED_FORCE_UPDATE) m_kGameStartUI->ShowForceUpdatePopup();
  }
}

void GS_ProgressController::SetProgress(float fCurrentStepProgress, float fMainProgress) {
  if (m_kGameStartUI) m_kGameStartUI->SetProgress(fMainProgress, fCurrentStepProgress);
}

void GS_ProgressController::SetProgressOffset(float fCurrentStepProgress, float fMainProgressOffset) {
  SetProgress(fCurrentStepProgress, GetMainProgress() + fMainProgressOffset);
}

void GS_ProgressController::SetCurStepProgress(float fProgress) {
  if (m_kGameStartUI) m_kGameStartUI->SetCurStepProgress(fProgress);
}

void GS_ProgressController::SetClientVersion(const std::string& kVersion) {
  if (m_kGameStartUI) m_kGameStartUI->SetClientVersion(kVersion);
}

float GS_ProgressController::GetMainProgress() const {
  return m_kGameStartUI ? m_kGameStartUI->GetMainProgress() : 0;
}

void GS_ProgressController::ShowConfirm(LauncherState eState, engine::Callback<void(bool)> kCallback,
                                        const std::vector<std::string>& args) {
  if (eState != LauncherState::LS_CONFIRM_HOTUPDATE || !m_kGameStartUI) return;
  m_kGameStartUI->ShowHotUpdateConfirm(args.empty() ? "" : args[0], std::move(kCallback));
}

void GS_ProgressController::ShowFailure(Failure eReason, bool bMayGoOn,
                                        engine::Callback<void(bool)> kCallback) {
  if (m_kGameStartUI)
    m_kGameStartUI->ShowFailure(Text(static_cast<int32_t>(eReason)), bMayGoOn, std::move(kCallback));
  else if (bMayGoOn)
    kCallback(false);
}

bool GS_ProgressController::PauseLauncher() const {
  if (HasNetworkFailed()) return true;
  switch (m_eCurrentState) {
    case LauncherState::LS_NONE:
    case LauncherState::LS_NEED_FORCE_UPDATE:
    case LauncherState::LS_CONFIRM_HOTUPDATE:
    case LauncherState::LS_START_DOWNLOAD_HOT_UPDATE:
    case LauncherState::LS_DOWNLOADING_HOT_UPDATE:
    case LauncherState::LS_DOWNLOAD_HOT_UPDATE_FINISHED:
    case LauncherState::LS_FILE_MD5_ERROR:
      return true;
    default:
      return false;
  }
}
