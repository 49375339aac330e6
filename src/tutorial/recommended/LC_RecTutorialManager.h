#pragma once

#include <memory>

#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"

class LC_RecTutorialBase;
namespace Protocol {
struct ST_Vector4Int_PB;
}

// Shows the way to what the player wants to do: it picks the guide for a goal, and runs it. The tutorials of
// new players go first. A row of the tables that can't be read costs its guide and a line in the log.
class LC_RecTutorialManager {
 public:
  using Goal = Protocol::ST_Vector4Int_PB;
  using Tutorial = std::shared_ptr<LC_RecTutorialBase>;

  static LC_RecTutorialManager* Instance() { return engine::PerGame<LC_RecTutorialManager>(); }

  void Init();
  void UpdateLogic(double fCurrentTime);

  // Also one that waits for its start.
  bool HaveTutorial() const { return m_kCurrentRecTutorial || m_kConditionTutorial; }
  void ForceEndTutorial(bool bUnloadUI);

  // ---- These replace the present guide by one that starts as soon as it can. False when there is none for
  // the goal, or it is the present one. Tasks and missions number their kinds of goals differently.
  bool StartConditionTutorial(int32_t iTaskID);
  bool StartConditionTutorial(const Goal& kCondition);
  bool StartMissionConditionTutorial(int32_t missionID);
  bool StartMissionConditionTutorial(const Goal& kCondition);

  // ---- These start at once.
  void StartMissionTutorial(int32_t missionTutorialID);
  // Tells how to choose a name; false when that can't be shown now.
  bool StartChaneName();

  // The notice of the commander's new level waits until no guide runs.
  void NeedShowLevelUpUIWhenAfterFree(int32_t curLevel, int32_t tarLevel);

  const Tutorial& ConditionTutorial() const { return m_kConditionTutorial; }

 private:
  friend void Describe(engine::Class<LC_RecTutorialManager>& type);

  bool _mayInstall(const Goal& kGoal) const;
  bool _install(Tutorial kTutorial);
  void _step(Tutorial& kSlot, double fCurrentTime);
  void _showLevelUp();

  engine::OrderedMap<int32_t, Tutorial> m_kRecTaskTutorialMap;  // prepared ones, by their tasks
  Tutorial m_kCurrentRecTutorial;                               // one of those
  Tutorial m_kConditionTutorial;                                // made for a goal
  int32_t cacheLevelUp_CurLevel = 0, cacheLevelUp_TarLevel = 0;
};
