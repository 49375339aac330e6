#pragma once

#include <array>

#include "battle/replay/BattleTypes.h"
#include "engine/ecs/EntitySystem.h"

// The round clock. It waits until the armies have met and then plays the report's rounds: a slot for each
// cast of a hero, then five steps of the units. It tells the screen the figures of the moment and kills as
// many entities as it takes for the field to follow them. Its phase and its end are told by BattleFlags.
class BattleSimulateSystem : public engine::EntitySystem {
 public:
  static constexpr int32_t MAX_CACULATE_ROUND_NUM = 25;                         // no later round is played
  static constexpr float BASE_HERO_TIME = 4;                                    // of a slot
  static constexpr float HERO_CAST_SKILL_TIME = 0.5f, HERO_UI_UPDATE_TIME = 2;  // within it
  static constexpr float BASE_UNIT_TIME = 0.5f;                                 // of a step
  static constexpr int32_t TOTAL_UNIT_ROUND_NUM = 5;

  // For the battle that has been put on the field.
  void Begin();
  // Back to the start, where it stands still.
  void ResetData();

  // How many entities of a kind must die, so that the same fraction is left of them as of the troops. The
  // troops were startNum and are cNum; the entities were startRNum and are cRNum.
  static int32_t GetTotalDamage(int32_t startNum, int32_t cNum, int32_t startRNum, int32_t cRNum);

 private:
  using PerKind = std::array<int32_t, std::size(unitKinds)>;

  // All within a round.
  struct Timers {
    float roundTime = 0, heroRoundTime = 0, unitRoundTime = 0;
    int32_t totalHeroNum = 0, heroRound = 0;
    int32_t unitRound = 0;  // the next step
  };

  void OnStep() override;
  void _advance(float seconds);
  void _beginRound();
  void _endBattle();
  void _playRound(float seconds);
  void _playHeroSlot(float seconds);
  void _castSkill();
  void _playUnitStep();
  bool _isLastRound() const;

  void _killUnits();
  // So many of a side's living units die in each divide.
  PerKind CalculateDamage(bool isAtk, const std::vector<engine::Entity>& living) const;
  PerKind UpdateTutorialDamage(bool isAtk) const;
  static PerKind UpdateSimulateDamage() { return {0, 1, 0, 0}; }

  bool isRunning = false;
  float BeginBattleTime = 0;  // until the first round
  int32_t round = 0;
  Timers now;
};
