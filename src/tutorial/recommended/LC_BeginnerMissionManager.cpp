#include "tutorial/recommended/LC_BeginnerMissionManager.h"

#include "config/LC_DBManager.h"
#include "stores/progress/AS_BeginnerMission.h"
#include "util/UT_Helper.h"

int32_t LC_BeginnerMissionManager::GetCanReceiveRewardNum() const {
  const auto store = Store<AS_BeginnerMission>();
  if (!store) return 0;
  const auto* chapter = LC_DBManager::Instance()->m_kCSVBeginnerMissionTutorialChapter->GetEntryPtr(
      static_cast<int32_t>(store->m_iCurrentChapter));
  int32_t waiting = 0;
  bool areAllDone = true;
  for (const uint32_t task : UT_Helper::ParseUIntList(chapter ? chapter->TaskList : "", '|')) {
    const MissionTaskData* mission = store->m_kMissionRewardMap.Find(task);
    if (!mission) continue;
    waiting += mission->Reward == 1;
    areAllDone = areAllDone && mission->Reward != 0;
  }
  return waiting + areAllDone;
}
