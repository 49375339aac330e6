#include "stores/progress/AS_Task.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "net/NW_Request.h"
#include "stores/StoreValue.h"

static bool IsReached(const Protocol::ST_AchievementFinishedItem_PB& task) {
  return task.accNum != 0 && task.accNum >= task.needNum;
}

bool AS_Task::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_AchievementAsset_PB>(form, AssetUrl);
  if (!value) return false;
  m_kAllTaskEntryList = std::move(value->finishedList);
  canGetRewardNum = static_cast<int32_t>(std::ranges::count_if(
      m_kAllTaskEntryList, [](const auto& task) { return task->taskId != 0 && IsReached(*task); }));
  return true;
}

bool AS_Task::GetTaskCanGetReward(int32_t iTaskID) const {
  const auto task = std::ranges::find_if(
      m_kAllTaskEntryList, [&](const auto& each) { return static_cast<int32_t>(each->taskId) == iTaskID; });
  return task != m_kAllTaskEntryList.end() && IsReached(**task);
}

bool AS_Task::IsFinishedAndRewarded(uint64_t ullTaskID) const {
  return ullTaskID == 0 || std::ranges::none_of(m_kAllTaskEntryList,
                                                [&](const auto& each) { return each->taskId == ullTaskID; });
}

void AS_Task::GetReward(uint32_t uiTaskID, const engine::LuaFunction& kFunction) {
  const auto onAnswer = [this, kFunction](NW_Task* task) {
    const bool isGiven = NW_Request::IsAccepted(*task);
    if (isGiven) ParseResponData(*task->m_kResponseData);
    kFunction(isGiven);
    return true;
  };
  NW_Request::Send("getreward", {NW_Param::UInt("tid", uiTaskID)}, {this, onAnswer});
}

void Describe(engine::Class<AS_Task>& type) {
  type.Base<AS_Base>().Method<&AS_Task::GetReward>();
}
