#include "launcher/hotupdate/GS_ProgressController.h"

#include "app/scenes/Pv_SceneLoader.h"
#include "app/scenes/Pv_SceneLoaderUtils.h"

GS_ProgressController* GS_ProgressController::Instance() {
  static GS_ProgressController instance;
  return &instance;
}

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
                                     bool bOffsetProgress, const std::vector<std::string>& /*args*/) {
  if (!m_kGameStartUI || m_eNetWorkState != NetworkState::NS_CONNECTING) return;
  m_eCurrentState = eState;
  if (bOffsetProgress)
    SetProgressOffset(fCurrentStepProgress, fMainProgress);
  else
    SetProgress(fCurrentStepProgress, fMainProgress);
}

void GS_ProgressController::SetProgress(float fCurrentStepProgress, float fMainProgress) {
  if (m_kGameStartUI) m_kGameStartUI->SetProgress(fMainProgress, fCurrentStepProgress);
}

void GS_ProgressController::SetProgressOffset(float fCurrentStepProgress, float fMainProgressOffset) {
  SetProgress(fCurrentStepProgress, GetMainProgress() + fMainProgressOffset);
}

void GS_ProgressController::SetClientVersion(const std::string& kVersion) {
  if (m_kGameStartUI) m_kGameStartUI->SetClientVersion(kVersion);
}

float GS_ProgressController::GetMainProgress() const {
  return m_kGameStartUI ? m_kGameStartUI->GetMainProgress() : 0;
}

bool GS_ProgressController::PauseLauncher() const {
  if (m_eNetWorkState != NetworkState::NS_CONNECTING) return true;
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
