#include "battle/replay/front/LC_Scene_ECSBattle.h"

#include "battle/replay/world/BattleController.h"
#include "engine/core/Class.h"

void LC_Scene_ECSBattle::OnUnInit() {
  BattleController::Instance()->ResetAllData();
}

void LC_Scene_ECSBattle::ShowScene() {
  LC_SceneBase::ShowScene();
  Owner()->SetActive(true);
  RunTask(_createAssets());
}

engine::Task LC_Scene_ECSBattle::_createAssets() {
  co_await engine::EndOfFrame();
  BattleController::Instance()->CreateAllBattleAssets();
}

void LC_Scene_ECSBattle::HideScene() {
  Owner()->SetActive(false);
  BattleController::Instance()->ResetAllData();
}

void Describe(engine::Class<LC_Scene_ECSBattle>& type) {
  type.Base<LC_SceneBase>();
}
