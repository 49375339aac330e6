#include "app/Classes.h"

#include "app/GS_ReStart.h"
#include "app/GameMain.h"
#include "app/SM_Machine_Base.h"
#include "app/SM_Machine_GameApp.h"
#include "app/UI_System_VideoPlayer.h"
#include "engine/core/Class.h"

void RegisterAppClasses() {
  engine::Register<SM_Machine_Base>();
  engine::Register<SM_Machine_GameApp>();
  engine::Register<GS_ReStart>();
  engine::Register<UI_System_VideoPlayer>();
  engine::Register<GameMain>();
}
