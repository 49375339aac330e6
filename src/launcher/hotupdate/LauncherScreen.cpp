// The launcher's progress is a part of the loading screen.
#include "app/scenes/Pv_SceneLoader.h"
#include "app/scenes/Pv_SceneLoaderUtils.h"
#include "launcher/hotupdate/GS_ProgressController.h"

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
