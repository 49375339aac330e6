#include "battle/Classes.h"

#include "battle/LC_Scene_ECSBattle.h"

void Describe(engine::Class<LC_Scene_ECSBattle>& type) {
  type.Base<LC_SceneBase>();
}

void RegisterBattleClasses() {
  engine::Register<LC_Scene_ECSBattle>("LC_Scene_ECSBattle");
}
