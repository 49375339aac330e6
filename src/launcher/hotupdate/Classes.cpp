#include "launcher/hotupdate/Classes.h"

#include "engine/core/Class.h"
#include "launcher/hotupdate/GS_CDNManager.h"
#include "launcher/hotupdate/LauncherPopups.h"
#include "launcher/hotupdate/UI_GameStartProgress.h"

void RegisterHotUpdateClasses() {
  engine::Register<GS_CDNManager>();
  engine::Register<UI_GameStartProgress>();
  engine::Register<UI_HotUpdatePopup>();
  engine::Register<UI_ForceUpdatePopup>();
  engine::Register<UI_ConnectErrorPopup>();
}
