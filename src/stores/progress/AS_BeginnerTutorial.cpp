#include "stores/progress/AS_BeginnerTutorial.h"

#include <algorithm>

#include "protocol/Task.h"
#include "stores/StoreValue.h"
#include "tutorial/recommended/LC_RecTutorialDefine.h"

void AS_BeginnerTutorial::ReUse() {
  m_kFinishedTutotrialMap.clear();
  m_kFirstTutorialMap.Clear();
}

bool AS_BeginnerTutorial::_takeAnswer(const NW_DataForm& form) {
  const auto value = TakeValue<Protocol::ST_BeginnerTutorialAsset_PB>(form, "as_beginner_tutorial");
  if (!value) return false;
  ReUse();
  m_kFinishedTutotrialMap = std::move(value->FinishedTutorialList);
  if (m_bFirstEnterBigMapInterduce && !value->FirstEnterBigMap)
    m_bFirstEnterBigMap = m_bNeedShowFirstEnterBigMapInterduce = true;
  if (!value->FirstLeagueBox) m_bNeedShowFirstGetLeagueBoxInterduce = false;
  m_bFirstEnterBigMapInterduce = value->FirstEnterBigMap;
  m_bFirstGetLeagueBox = false;
  m_bFirstEnterTech = value->FirstTechPage;
  m_bFirstEnterHeroTalent = value->FirstLordPage;
  for (const auto& shown : value->FirstTutorialTime)
    m_kFirstTutorialMap.Set(shown->tutorialType, shown->tutorialTime);
  return true;
}

bool AS_BeginnerTutorial::IsFinished(uint32_t uiTutorialID) const {
  return std::ranges::find(m_kFinishedTutotrialMap, uiTutorialID) != m_kFinishedTutotrialMap.end();
}

uint32_t AS_BeginnerTutorial::GetLastFinishedTutorialId() const {
  return m_kFinishedTutotrialMap.empty() ? 0 : m_kFinishedTutotrialMap.back();
}

void AS_BeginnerTutorial::ForceEndTutorialInClient(uint32_t uiTutorialID) {
  if (IsFinished(uiTutorialID)) return;
  m_kFinishedTutotrialMap.push_back(uiTutorialID);
  _notify();
}

bool AS_BeginnerTutorial::CanTutorialByTimes(uint32_t uiType) const {
  const uint32_t* shown = m_kFirstTutorialMap.Find(uiType);
  return !shown ||
         *shown < LC_RecTutorialDefine::_tutorialTimes(static_cast<Protocol::FirstTutorialType>(uiType));
}
