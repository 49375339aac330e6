#pragma once

#include "battle/replay/groups/GroupSystems.h"
#include "battle/replay/records/HeroRecords.h"

// A hero walks straight ahead until an enemy group of the middle divide is within his reach. When the battle
// is over, the loser's heroes fall.
class HeroSystem : public engine::EntitySystem {
  template <class Side>
  using HeroesOf = engine::Selection<HeroComponent, HeroStateComponent, HeroNavComponent, Side>;

  void OnStep() override;

  HeroesOf<Team_Atk_Filter> atkHeroes{this};
  HeroesOf<Team_Def_Filter> defHeroes{this};
  GroupsOf<Team_Atk_Filter> atkGroups{this};
  GroupsOf<Team_Def_Filter> defGroups{this};
};

// His model follows his entity.
class HeroHybridSystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<const HeroComponent, HeroStateComponent, const HeroNavComponent, const TeamComponent,
                    Hero_Filter>
      heroes{this};
};
