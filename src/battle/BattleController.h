#pragma once

#include "engine/core/Singletons.h"

// The battle that is shown, as a whole.
class BattleController {
 public:
  static BattleController* Instance() { return engine::PerGame<BattleController>(); }

  // Opens the battle's screen.
  static void InitAndLoadUI();
  // Ends it: nothing of it stays.
  static void ResetAllData();
  // Its walls, troops and heroes, out of ECSBattleData.
  static void CreateAllBattleAssets() { Instance()->m_bHasAssets = true; }
  static void ReInitUIData() {}
  static void SetScreenOrientation(bool landscape) { Instance()->m_bLandscape = landscape; }

  bool RevertUnitColor = false;  // the sides swap their colours
  bool m_bHasAssets = false;
  bool m_bLandscape = false;
};
