#include "battle/LC_ECSBattleManager.h"

#include "app/scenes/LC_SceneManager.h"
#include "battle/ECSBattleData.h"

void LC_ECSBattleManager::ShowTutorialBattle() {
  ECSBattleData::Instance()->Clear();
  ECSBattleData::Instance()->HasWallInThisBattle = true;
  LC_SceneManager::Instance()->LoadScene_ECS();
}
