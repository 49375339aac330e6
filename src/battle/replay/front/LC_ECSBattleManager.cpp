#include "battle/replay/front/LC_ECSBattleManager.h"

#include "app/scenes/LC_SceneManager.h"
#include "battle/replay/data/ECSBattleData.h"

void LC_ECSBattleManager::ShowTutorialBattle() {
  ECSBattleData::Instance()->IsPvE = false;
  ECSBattleData::Instance()->UpdateAssetData_TutorialBattle();
  LC_SceneManager::Instance()->LoadScene_ECS();
}
