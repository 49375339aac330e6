#pragma once

#include <cstdint>

#include "engine/core/Singletons.h"

// Who fights in the battle that is shown. Kinds of units: 0 armour, 1 infantry, 2 planes, 3 tanks.
class SettingManager {
 public:
  struct Setting {
    void ClearHeroes() {
      Atk_Hero_0_ID = Atk_Hero_1_ID = Atk_Hero_2_ID = 0;
      Def_Hero_0_ID = Def_Hero_1_ID = Def_Hero_2_ID = 0;
    }

    int32_t Atk_Hero_0_ID = 0, Atk_Hero_1_ID = 0, Atk_Hero_2_ID = 0;
    int32_t Def_Hero_0_ID = 0, Def_Hero_1_ID = 0, Def_Hero_2_ID = 0;
  };

  static Setting& SettingData() { return *engine::PerGame<Setting>(); }
  static void SetSpawnNum(bool isAtk, int32_t entityType, int32_t num) {
    engine::PerGame<SettingManager>()->spawnNum[isAtk][entityType] = num;
  }
  static int32_t GetSpawnNum(bool isAtk, int32_t entityType) {
    return engine::PerGame<SettingManager>()->spawnNum[isAtk][entityType];
  }

 private:
  int32_t spawnNum[2][4] = {};
};
