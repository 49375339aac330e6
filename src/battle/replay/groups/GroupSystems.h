#pragma once

#include "battle/replay/records/GroupRecords.h"
#include "engine/ecs/EntityDrawing.h"

// Groups march along their divide until an enemy is within reach, and then stand and fight. They only stage
// the battle; its outcome is the report's.

// A group as those see it who look for a target.
struct EnemyGroup {
  int32_t id;
  int32_t divide;
  engine::Vector3 position;
};

// The groups of one side. The wall's are among the defender's.
template <class Side>
class GroupsOf
    : public engine::Selection<const GroupComponent, const engine::Position, const DivideComponent, Side> {
 public:
  using GroupsOf::Selection::Selection;

  std::vector<EnemyGroup> AsEnemies() const {
    std::vector<EnemyGroup> groups;
    this->ForEach([&](engine::Entity, const GroupComponent& group, const engine::Position& position,
                      const DivideComponent& divide) {
      groups.push_back({group.GroupID, divide.DivideIndex, position.value});
    });
    return groups;
  }
};

// Null when the divide has none. Of two that are equally near, the earlier.
const EnemyGroup* NearestInDivide(const std::vector<EnemyGroup>& enemies, int32_t divide,
                                  const engine::Vector3& from);

// Finds the nearest enemy group, at which a group stops.
class GroupTargetSystem : public engine::EntitySystem {
  void OnStep() override;

  GroupsOf<Team_Atk_Filter> attackers{this};
  GroupsOf<Team_Def_Filter> defenders{this};
};

// Chooses the enemy group that is shot at: any of the divide, but the nearest for those who storm a wall.
class AttackGroupTargetSystem : public engine::EntitySystem {
 public:
  static constexpr float SEARCH_TIME_DURATION = 1;

 private:
  void OnStep() override;

  GroupsOf<Team_Atk_Filter> attackers{this};
  GroupsOf<Team_Def_Filter> defenders{this};
  float SearchTime = 0;  // since the last search
};

class GroupStateSystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<GroupStateComponent, const GroupComponent, const TeamComponent,
                    const GroupTargetComponent, const GroupNavComponent, const MoveDelayComponent,
                    const LineComponent, const AttackDistanceDetalComponent>
      groups{this};
};

class GroupMoveDelaySystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<MoveDelayComponent> groups{this};
};

class GroupMoveSystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<engine::Position, const GroupComponent, const GroupStateComponent,
                    const GroupNavComponent, const RandomData>
      groups{this};
};

// Measures the way to the divide's end.
class GroupNavSystem : public engine::EntitySystem {
  void OnStep() override;

  engine::Selection<GroupNavComponent, const engine::Position> groups{this};
};

// Tells ECSBattleData now and then where the groups are, for the heroes' skills to aim at.
class CacheGroupPositionSystem : public engine::EntitySystem {
 public:
  static constexpr float CACHE_POSITION_TIME = 2.5f;

 private:
  void OnStep() override;

  engine::Selection<const GroupComponent, const engine::Position, const TeamComponent> groups{this};
  float CurrentTime = 0;
};
