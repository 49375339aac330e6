#pragma once

#include "battle/replay/groups/GroupSystems.h"
#include "battle/replay/records/TrapRecords.h"
#include "battle/replay/records/UnitRecords.h"

// A trap fights as long as attackers are in its divide, and aims at the first of them. Its animation fires
// the shots.
class TrapSystem : public engine::EntitySystem {
 public:
  // In the tutorial the traps are silent at first.
  void ResetDelayTime() { DelayTime = tutorialDelay; }

 private:
  static constexpr float tutorialDelay = 10;

  void OnStep() override;

  engine::Selection<TrapComponent, StateComponent, TrapAttackComponent, const engine::Position,
                    const DivideComponent>
      traps{this};
  GroupsOf<Team_Atk_Filter> enemyGroups{this};
  engine::Selection<const UnitComponent, const engine::Position, const DivideComponent, Team_Atk_Filter>
      enemyUnits{this};
  float DelayTime = tutorialDelay;
};
