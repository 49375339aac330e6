#pragma once

#include <memory>
#include <set>
#include <string>

#include "config/Tables.h"
#include "engine/core/Callback.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "tutorial/beginner/LC_TutorialCondition.h"

class CA_Controller_Base;
class LC_BeginnerTutorialBase;
class NW_Task;

// Leads new players through their first steps. Of the tutorials that the server doesn't list as finished it
// runs the first one whose start conditions hold, one at a time.
class LC_BeginnerTutorialManager : public engine::Object {
 public:
  struct TutorialEntry {
    explicit TutorialEntry(const CF_BeginnerTutorial::DataEntry& kRow);

    bool CanStart() const;
    bool CanFinished() const;  // while it runs
    bool IsFinished() const;   // what it teaches is done already, so it needn't run

    const CF_BeginnerTutorial::DataEntry& m_kDataEntry;
    std::vector<LC_TutorialCondition> m_kStartConditionList, m_kFinishedConditionList;
  };

  // Sections before which an alert shows, and the last tutorial of the first steps.
  static constexpr int32_t ALERT_RED_ID = 10401, ALERT_BLUE_ID = 10901, TUTORIAL_END_ID = 1018;

  static LC_BeginnerTutorialManager* Instance() { return engine::PerGame<LC_BeginnerTutorialManager>(); }

  LC_BeginnerTutorialManager();
  ~LC_BeginnerTutorialManager() override;

  void Init();
  void UpdateLogic(double fProcessTime);
  // Without waiting for the next check.
  void ForceUpdateLogic(double fProcessTime);

  // ---- The one that runs

  bool InTutorial() const { return m_kCurrentTutorial != nullptr; }
  LC_BeginnerTutorialBase* pro_CurrentTutorial() const { return m_kCurrentTutorial.get(); }
  int32_t pro_CurrentTutorialID() const;  // 0 while none runs
  bool InRadarWaringTutorial() const;     // it has a section that shows the radar's warning
  void ForceEndCurrentTutorial();
  // The one in use can't be moved until the last tutorial has ended.
  void LockCamera();
  // Takes the overlay's mask away, and nothing else.
  bool GetPauseTutorial() const { return m_bPauseTutorial; }
  void SetPauseTutorial(bool bPause);

  // ---- How far the player is

  // Whether he is still among the first steps.
  bool IsInBeginnerTutorial() const { return isInBeginnerTutorial; }
  void SetIsInBeginnerTutorial(bool value);
  bool IsNotFinished(int32_t iID) const { return m_kNotFinishTutorialMap.Has(iID); }
  void RemoveNotFinishTutorial(int32_t iID) { m_kNotFinishTutorialMap.Remove(iID); }
  bool FinishedAllForceTutorial() const;
  bool GetIfFirstHeroTalent() const;
  bool IsFirstTechTutorial() const;
  void RequestFinishTutorial(uint32_t uiID, engine::Callback<bool(NW_Task*)> kCallback) const;

  // How often he has entered the game on this device. From the second time on the very first tutorial is
  // dropped.
  int32_t EnterGameCount() const;
  void SetEnterGameCount(int32_t count);
  bool FirstEnterGame() const { return EnterGameCount() < 2; }
  // Drops a tutorial for a first time, unless this is one.
  void ProcessFirst(bool bFirst, int32_t iID);

  // The notice of the commander's new level waits until no tutorial runs.
  void NeedShowLevelUpUIWhenAfterFree(int32_t curLevel, int32_t tarLevel);

 private:
  friend void Describe(engine::Class<LC_BeginnerTutorialManager>& type);

  static std::string FIRST_ENTER_GAME();  // the preference that holds the count

  bool CheckState() const;
  void _refreshConfig();
  void _reportCompletion() const;
  void _tryToCreateTutorial();
  bool _start(const std::shared_ptr<TutorialEntry>& kEntry);
  void _updateCurrent(double fProcessTime);
  void _dropCurrent();
  bool _showLevelUp();
  void _offerRestart();

  // In the table's order.
  engine::OrderedMap<int32_t, std::shared_ptr<TutorialEntry>> m_kNotFinishTutorialMap;
  std::set<int32_t> m_kUnreadable;  // passed over from now on
  engine::Owned<LC_BeginnerTutorialBase> m_kCurrentTutorial;
  engine::Ref<CA_Controller_Base> m_kLockedCamera;
  // Those whose start conditions name that first time.
  int32_t m_iFirstEnterGameTutorialID = 0, m_iFirstEnterBigMapTutorialID = 0,
          m_iFirstJoinLeagueTutorialID = 0;
  double m_fLastCheckTime = 0;
  bool m_bPauseTutorial = false;
  bool isInBeginnerTutorial = false;
  int32_t cacheLevelUp_CurLevel = 0, cacheLevelUp_TarLevel = 0;
};
