#pragma once

#include "battle/replay/records/CommonRecords.h"

// A trap is a gun on the defender's wall.

struct Trap_Filter {};

struct TrapComponent {
  static constexpr float ATTACK_CD = 3;

  EntityType TrapType = EntityType::Trap_Armor;
  int32_t TargetGroup = noGroup;
  engine::Vector3 TargetPos;
  float DistanceToTargetGroup = noDistance;
  float AttackTime = 0;  // seconds with a target
  bool Shoot = false;    // they have passed ATTACK_CD
};

// The unit that its shots fly to.
struct TrapAttackComponent {
  engine::Entity targetEntity;
  EntityType targetUnitType = EntityType::Armor;
  engine::Vector3 attackPosition;
};
