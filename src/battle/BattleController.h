#pragma once

// The battle that is shown.
struct BattleController {
  // Ends it: nothing of it stays.
  static void ResetAllData() {}
};
