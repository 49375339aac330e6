#pragma once

#include <cstdint>

#include "engine/core/Singletons.h"

enum class ECSBattleType : int32_t { None, Tutorial, Normal, Simulate };
enum class BattleSpeedEnum : int32_t { Speed_1 = 1, Speed_2 = 2, Speed_4 = 4 };

// The phases of the round clock.
enum class SimulateState : int32_t {
  WaitForBattleBegin,  // the armies march up
  CalculateDamage,     // a round is about to start
  SimulateDamage       // a round is playing
};

// What LC_ECSBattleManager and the round clock tell all other parts of the battle. For the main thread: a job
// gets copies.
struct BattleFlags {
  static BattleFlags* Instance() { return engine::PerGame<BattleFlags>(); }

  bool IsTutorial() const { return battleType == ECSBattleType::Tutorial; }
  void SetSpeed(BattleSpeedEnum speed) {
    battleSpeed = speed;
    BattleSpeed = static_cast<int32_t>(speed);
  }

  ECSBattleType battleType = ECSBattleType::None;
  BattleSpeedEnum battleSpeed = BattleSpeedEnum::Speed_1;
  int32_t BattleSpeed = 1;  // the factor for the round clock and for marching

  SimulateState simulateState = SimulateState::WaitForBattleBegin;
  bool HasBattleOver = false;
  bool HasDestroyWall = false;
};
