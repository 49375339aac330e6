#pragma once

#include <limits>

#include "battle/replay/BattleTypes.h"
#include "engine/core/Math.h"
#include "engine/ecs/EntityStore.h"

// Records that several kinds of entities have. All distances between entities are measured on the ground, in
// x and z.

inline constexpr int32_t noGroup = -1;  // in place of a GroupID
inline constexpr float noDistance = std::numeric_limits<float>::max();

inline float GroundDistance(const engine::Vector3& a, const engine::Vector3& b) {
  return engine::Vector2{a.x - b.x, a.z - b.z}.Length();
}

// Of a thrown soldier or shell that has come so far of its way. Always a little above the ground.
inline float ArcHeight(float length, float covered) {
  const float fromMiddle = covered / length - 0.5f;
  return std::max(0.01f, 0.75f * length * (0.25f - fromMiddle * fromMiddle));
}

struct TeamComponent {
  TeamType Team = TeamType::Team_Atk;
};
struct Team_Atk_Filter {};
struct Team_Def_Filter {};

// An army marches in parallel columns, its divides. Targets are chosen only within one.
struct DivideComponent {
  int32_t DivideIndex = 0;
};

// Within a divide the kinds of units stand in lines, 0 in front.
struct LineComponent {
  int32_t LineIndex = 0;
};

// Of units and traps.
struct StateComponent {
  ::State State = ::State::State_Idle;
};

struct RandomData {
  float AttackPositionFix = 0;  // of a unit
  float MoveSpeedFix = 0;       // of a group: its steps are multiplied by 1 plus this
};

// The groups and units that stand for the wall.
struct Wall_Filter {};
