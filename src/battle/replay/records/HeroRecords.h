#pragma once

#include "battle/replay/records/CommonRecords.h"

// A hero's entity walks and chooses its state; a model in the scene shows it.

struct Hero_Filter {};

struct HeroComponent {
  int32_t HeroID = 0;
  float AttackDistance = noDistance;  // so near to its target it stops
  int32_t CurrentSkillID = 0;
  int32_t TargetGroup = noGroup;
  engine::Vector3 TargetPos;
  float DistanceToTargetGroup = noDistance;
};

struct HeroStateComponent {
  ::State State = ::State::State_Idle;
  bool IsCasting = false;  // he stands until the clip has ended
};

// Where the hero is.
struct HeroNavComponent {
  engine::Vector3 NavPosition;
};

// One attack, as an entity of its own. Nothing in the client makes one.
struct FightComponent {
  engine::Entity AttackerEntity;
  engine::Entity DefenderEntity;
  int32_t Damage = 0;
};
