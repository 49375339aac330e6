#pragma once

#include "battle/replay/records/CommonRecords.h"

// A group is a block of units of one kind that marches and fights as one. Its position is the middle of its
// front row, or the tip of a wedge of planes.

struct GroupComponent {
  int32_t GroupID = 0;
  EntityType UnitType = EntityType::Armor;
  int32_t SpawnNum = 0;  // units that it began with
  int32_t UnitNum = 0;   // those not yet removed
  float MoveSpeed = 0;
};

struct GroupStateComponent {
  ::State State = ::State::State_Idle;
};

// The nearest enemy group of its divide.
struct GroupTargetComponent {
  int32_t Target = noGroup;
  engine::Vector3 TargetPosition;
  float TargetDistance = 0;
};

// The enemy group whose units it shoots at.
struct AttackGroupTargetComponent {
  int32_t Target = noGroup;
};

// The end of its divide, to which it marches.
struct GroupNavComponent {
  engine::Vector3 NavPosition;
  float DistanceToCurrentNavPoint = noDistance;
};

struct GroupSizeComponent {
  int32_t Group_Width_Num = 0;   // slots across
  int32_t Group_Height_Num = 0;  // rows; falls as the ranks close
  float Group_Height = 0;        // from the first row to the last, at the start
};

// Seconds that it still waits before it acts.
struct MoveDelayComponent {
  float DelayTime = 0;
};

// Is added to its reach.
struct AttackDistanceDetalComponent {
  float AttackDistanceDetal = 0;
};
