#pragma once

#include <memory>

#include "engine/core/OrderedMap.h"
#include "stores/AS_Base.h"
#include "util/MissionTaskData.h"

namespace Protocol {
struct ST_Asset_Chapters_PB;
}

// The chapter of first missions that the player is in. The missions' manager changes what is held here, until
// the server's next value.
class AS_BeginnerMission : public AS_Base {
 public:
  void ReUse() override;

  // Lets the main city's screen show the missions anew, if it is open.
  static void RefreshMainUIMissionBtn();
  void SetChapterRewardStatus(uint32_t uiChapter, uint32_t uiStatus);
  // For the callbacks of requests. Some seconds after the last of them has gone, what was marked here since
  // is taken back, unless the server has told of the missions.
  std::shared_ptr<void> ExpectNews();
  // For developers.
  void Test_FinishCurrentTasks();

  uint32_t m_iCurrentChapter = 0;
  engine::OrderedMap<uint32_t, uint32_t> m_kChapterRewardMap;  // states by chapter
  engine::OrderedMap<uint32_t, MissionTaskData> m_kMissionRewardMap;
  bool m_bOldPlayer = true;  // has no such chapters

 private:
  using Value = std::shared_ptr<const Protocol::ST_Asset_Chapters_PB>;

  bool _takeAnswer(const NW_DataForm& form) override;
  void _take(Value value);

  Value m_kLastValue;
};
