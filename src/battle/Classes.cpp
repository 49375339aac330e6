#include "battle/Classes.h"

#include "battle/LC_Scene_ECSBattle.h"
#include "engine/core/Class.h"

void RegisterBattleClasses() {
  engine::Register<LC_Scene_ECSBattle>();
}
