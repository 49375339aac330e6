#pragma once

#include "engine/core/Singletons.h"
#include "engine/platform/Preferences.h"

// Leads new players through their first steps.
class LC_BeginnerTutorialManager {
 public:
  static LC_BeginnerTutorialManager* Instance() { return engine::PerGame<LC_BeginnerTutorialManager>(); }

  void Init() {}
  // Whether the player is led now.
  bool InTutorial() const { return m_bInTutorial; }
  // 0 while none runs.
  int32_t pro_CurrentTutorialID() const { return m_iCurrentTutorialID; }
  void ForceEndCurrentTutorial() { m_iCurrentTutorialID = 0; }
  // How often the player has entered the game; kept from run to run.
  int32_t EnterGameCount() const { return engine::Preferences::Shared().GetInt("FIRST_ENTER_GAME"); }
  void SetEnterGameCount(int32_t count) { engine::Preferences::Shared().SetInt("FIRST_ENTER_GAME", count); }
  // Whether there are first steps left to do.
  bool IsInBeginnerTutorial() const { return m_bInTutorial; }
  // Whether it shows the radar's warning now.
  bool InRadarWaringTutorial() const { return false; }
  void UpdateLogic(float /*fProcessTime*/) {}
  // Without waiting for the next check.
  void ForceUpdateLogic(float fProcessTime) { UpdateLogic(fProcessTime); }

 private:
  bool m_bInTutorial = false;
  int32_t m_iCurrentTutorialID = 0;
};
