#pragma once

#include <gmock/gmock.h>

#include "battle/replay/stage/BattleStage.h"
#include "battle/replay/stage/Reports.h"

// With the default settings, so that no test depends on how the sandbox's battle is tuned. It fails on what
// is left in the log.
struct BattleFixture : testing::Test, BattleStage {
  BattleFixture() { UseDefaultSettings(); }
  void TearDown() override { EXPECT_THAT(log, testing::IsEmpty()); }

  // For a battle without a report.
  static void SetArmy(bool isAtk, const Army& army) {
    for (const EntityType kind : unitKinds)
      SettingManager::SetSpawnNum(isAtk, kind,
                                  OfKind(kind, army.armor, army.infantry, army.planes, army.tanks));
  }
  std::vector<std::string> TakeLog() { return std::exchange(log, {}); }
};
