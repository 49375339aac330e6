#include <algorithm>

#include "app/GameMain.h"
#include "city/jobs/LC_LocalAction_Base.h"
#include "config/LC_DBHelper.h"
#include "config/cells/Building.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/city/AS_Building.h"
#include "stores/city/AS_LocalAction.h"
#include "stores/progress/AS_Task.h"
#include "stores/social/AS_League.h"
#include "stores/world/AS_GlobalAction.h"
#include "util/LC_Helper.h"

using engine::Ref;

LC_Helper::TaskState LC_Helper::CheckTaskState(int32_t iTaskID) {
  if (Store<AS_Task>()->IsFinishedAndRewarded(static_cast<uint64_t>(iTaskID)))
    return TaskState::TS_FINSH_REWARDED;
  return CheckTaskFinishState(iTaskID) ? TaskState::TS_FINISH_CAN_REWARD : TaskState::TS_TAKEN;
}

bool LC_Helper::CheckTaskFinishState(int32_t iTaskID) {
  return Store<AS_Task>()->GetTaskCanGetReward(iTaskID);
}

bool LC_Helper::CheckActionCanHelp(int32_t iBuildingSlotID, Protocol::ActionType eActionType,
                                   std::vector<engine::Ref<LC_LocalAction_Base>>& kCurActionList) {
  if (!Store<AS_League>() || !Store<AS_League>()->InLeague() || !Store<AS_LocalAction>()) return false;
  Store<AS_LocalAction>()->GetActionBySlotIDAndActionType(iBuildingSlotID, eActionType, kCurActionList);
  return std::ranges::any_of(kCurActionList, [](const auto& action) { return !action->m_bIsHelped; });
}

bool LC_Helper::IS_GAME_PLAYER_ID(uint64_t ullUserID) {
  return GameMain::Instance()->IsMyID(ullUserID);
}

bool LC_Helper::IS_PLAYER_GLOBALACTION_ID(uint64_t ulGlobalActionID) {
  const Ref<AS_GlobalAction> marches = Store<AS_GlobalAction>();
  return marches && std::ranges::count(marches->GetGlobalActionIDList(), ulGlobalActionID) > 0;
}

float LC_Helper::GetMineEnergyTowerBuff(int32_t buildingID) {
  const auto* tower = Store<AS_Building>()->m_kMine2TowerDic.Find(buildingID);
  if (!tower) return 0;
  return cells::TowerBonus(LC_DBHelper::Instance()->GetBuildingLevelUpEntry((*tower)->m_iBuildingTypeID,
                                                                            (*tower)->m_iBuildingLevel));
}

void LC_Helper::MarkSemaphore(int32_t iTag, uint64_t ID1, uint64_t ID2) {
  LC_SemaphoreManager::Instance()->MarkSemaphore(LC_Semaphore(iTag, ID1, ID2));
}
