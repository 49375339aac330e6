#include "battle/Classes.h"

#include "battle/replay/camera/CameraController.h"
#include "battle/replay/camera/CameraController_Battle_1.h"
#include "battle/replay/camera/CameraController_Battle_2.h"
#include "battle/replay/clock/BattleDebug.h"
#include "battle/replay/clock/BattleSimulateTool.h"
#include "battle/replay/effects/AutoDestroy.h"
#include "battle/replay/effects/BulletSizeControllers.h"
#include "battle/replay/front/LC_ECSBattleManager.h"
#include "battle/replay/front/LC_Scene_ECSBattle.h"
#include "battle/replay/settings/BulletSetting.h"
#include "battle/replay/settings/Setting.h"
#include "battle/replay/tutorial/BattleTutorialManager.h"
#include "battle/replay/wall/WallController.h"
#include "battle/replay/world/BattleController.h"
#include "engine/core/Class.h"

void RegisterBattleClasses() {
  engine::Register<UnitProperty>();
  engine::Register<TrapProperty>();
  engine::Register<Setting>();
  engine::Register<BulletData>();
  engine::Register<BulletSetting>();
  engine::Register<BattleController>();
  engine::Register<WallController>();
  engine::Register<AutoDestroy>();
  engine::Register<ArmorSizeInitController>();
  engine::Register<LaserSizeOverTimeController>();
  engine::Register<AnchoredCamera>();
  engine::Register<CameraController>();
  engine::Register<CameraController_Battle_1>();
  engine::Register<CameraController_Battle_2>();
  engine::Register<BattleSimulateTool>();
  engine::Register<BattleDebug>();
  engine::Register<BattleTutorialManager>();
  engine::Register<LC_ECSBattleManager>();
  engine::Register<LC_Scene_ECSBattle>();
}
