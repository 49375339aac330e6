/*
 * Ties the battle to its scene: showing the scene starts a task that creates the battle's objects
 * and music, and hiding it resets the battle's data. Removal hides it first, then destroys the
 * scene objects found at creation and the pool.
 */
#include "battle/replay/front/LC_Scene_ECSBattle.h"

#include "app/GameMain.h"
#include "battle/replay/effects/PoolSystem.h"
#include "battle/replay/world/BattleController.h"
#include "engine/core/Class.h"
#include "render/audio/AD_AudioManager.h"
#include "render/camera/CA_GameCamera.h"

void LC_Scene_ECSBattle::OnCreated() {
  blueBorn = engine::Scenes::FindObject("/BlueBorn");
  redBorn = engine::Scenes::FindObject("/RedBorn");
  wallCtr = engine::Scenes::FindObject("/WallController");
}

void LC_Scene_ECSBattle::ShowScene() {
  Owner()->SetActive(true);
  GameMain::Instance()->m_kMainCamera->SetCameraControllerTypeAllDisable();
  LC_SceneBase::ShowScene();
  // Ends a creation that may still be waiting, so showing the scene twice within a frame doesn't
  // create the battle twice.
  EndTask(creation);
  creation = RunTask(_createAssets());
}

engine::Task LC_Scene_ECSBattle::_createAssets() {
  co_await engine::EndOfFrame();
  BattleController::Instance()->CreateAllBattleAssets();
  AD_AudioManager::Instance()->PlayBGM("bgm_fight", 1);
}

void LC_Scene_ECSBattle::HideScene() {
  Owner()->SetActive(false);
  BattleController::Instance()->ResetAllData();
}

void LC_Scene_ECSBattle::OnUnInit() {
  HideScene();
  for (const auto& object : {blueBorn, redBorn, wallCtr})
    if (object) engine::Destroy(object);
  // Asks for an existing pool only; PoolSystem::Instance would make a new one just to destroy it.
  if (const auto pool = engine::Single<PoolSystem>()) pool->DestroySelf();
}

void Describe(engine::Class<LC_Scene_ECSBattle>& type) {
  type.Base<LC_SceneBase>();
}
