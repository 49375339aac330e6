#include "battle/Classes.h"

#include "battle/replay/front/LC_Scene_ECSBattle.h"
#include "battle/replay/settings/BulletSetting.h"
#include "battle/replay/settings/Setting.h"
#include "battle/replay/world/BattleController.h"
#include "engine/core/Class.h"

void RegisterBattleClasses() {
  engine::Register<UnitProperty>();
  engine::Register<TrapProperty>();
  engine::Register<Setting>();
  engine::Register<BulletData>();
  engine::Register<BulletSetting>();
  engine::Register<BattleController>();

  engine::Register<LC_Scene_ECSBattle>();
}
