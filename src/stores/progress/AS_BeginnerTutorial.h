#pragma once

#include <vector>

#include "engine/core/OrderedMap.h"
#include "stores/AS_Base.h"

// Which first steps the player has been shown.
class AS_BeginnerTutorial : public AS_Base {
 public:
  // Keeps the flags.
  void ReUse() override;

  int32_t FinishTutorialCount() const { return static_cast<int32_t>(m_kFinishedTutotrialMap.size()); }
  bool IsFinished(uint32_t uiTutorialID) const;
  uint32_t GetLastFinishedTutorialId() const;  // 0 = none
  // Until the server tells otherwise.
  void ForceEndTutorialInClient(uint32_t uiTutorialID);
  // Whether a first-time tutorial, a FirstTutorialType, may be shown again.
  bool CanTutorialByTimes(uint32_t uiType) const;

  std::vector<uint32_t> m_kFinishedTutotrialMap;
  engine::OrderedMap<uint32_t, uint32_t> m_kFirstTutorialMap;  // how often each type was shown

  // First visits. The tutorials clear some of them.
  bool m_bFirstEnterBigMap = false;  // the player has seen the world for the first time in this session
  bool m_bFirstEnterBigMapInterduce = false;
  bool m_bFirstGetLeagueBox = false;
  bool m_bFirstEnterTech = false;
  bool m_bFirstEnterHeroTalent = false;
  bool m_bNeedShowFirstEnterBigMapInterduce = false;
  bool m_bNeedShowFirstGetLeagueBoxInterduce = false;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;
};
