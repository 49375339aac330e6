/*
 * Registers the launcher's classes with the engine in one call, from the bundle manager to the
 * popups and the Launcher itself. A further class that is to be registered along with them needs
 * its own line here.
 */
#include "launcher/Classes.h"

#include "engine/core/Class.h"
#include "launcher/Launcher.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "launcher/hotupdate/GS_CDNManager.h"
#include "launcher/hotupdate/LauncherPopups.h"
#include "launcher/hotupdate/UI_GameStartProgress.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"

void RegisterLauncherClasses() {
  engine::Register<AssetBundleManager>();
  engine::Register<UT_ReportManagerImpl>();
  engine::Register<GS_CDNManager>();
  engine::Register<UI_GameStartProgress>();
  engine::Register<UI_HotUpdatePopup>();
  engine::Register<UI_ForceUpdatePopup>();
  engine::Register<UI_ConnectErrorPopup>();
  engine::Register<Launcher>();
}
