#pragma once

#include "battle/replay/records/CommonRecords.h"

// A unit is one soldier, vehicle or plane of a group.

struct Unit_Filter {};
struct Unit_Armor_Filter {};
struct Unit_Infantry_Filter {};
struct Unit_Plane_Filter {};
struct Unit_Tank_Filter {};

struct UnitComponent {
  EntityType UnitType = EntityType::Armor;
  int32_t Health = 0;  // below 1 it is dead
  int32_t GroupID = 0;
};

struct UnitRefGroupComponent {
  engine::Entity refGroup;
};

// The enemy unit that it shoots at.
struct UnitAttackComponent {
  static constexpr float SearchTargetTime = 0.1f;  // it searches when the timer is 0, and again at this time

  engine::Entity targetEntity;
  EntityType targetUnitType = EntityType::Armor;
  engine::Vector3 attackPosition;  // where that one stood when it was chosen
  float searchTargetTime = 0;      // runs from 0 to 1, again and again
};

// Where it moves to in this frame.
struct UnitNavComponent {
  engine::Vector3 NavPosition;
};

// Its slot in the group's block.
struct UnitIndexComponent {
  int32_t GroupID = 0;
  int32_t UnitIndexInGroup = 0;
  engine::Vector3 UnitPositionFromGroupPosition;
  engine::Vector3 UnitRandomPositionDetal;  // how far it stands off the slot
};

enum class PlaneState : int32_t { WAIT_FOR_NEXT_ATTACK, FLY_TO_TARGET, FLY_TO_BEGIN_POSITION };

// The attack run of a plane.
struct PlaneAIData {
  static constexpr float ATTACK_MOVE_SPEED = 150;
  static constexpr float ATTACK_ROTATE_ANGLE_FIX = 1.5f;
  static constexpr float PLANE_ATTACK_DISTANCE = 37.5f;           // so near to AttackPosition it turns back
  static constexpr float PLANE_RETURN_DISTANCE = 37.5f;           // so near to BeginPosition it is back
  static constexpr float MIN_TARGET_DISTANCE = 1;                 // a nearer target starts no run
  static constexpr float RANDOM_Y_MIN = 150, RANDOM_Y_MAX = 200;  // its flying height

  engine::Vector3 BeginPosition;
  engine::Vector3 AttackPosition;
  float DistanceToTarget = 0;  // to the one of the two that it flies to
  ::PlaneState PlaneState = ::PlaneState::WAIT_FOR_NEXT_ATTACK;
  int32_t RandomFlyIndex = 0;  // picks the track of its next run
};

enum class UnitRemoveType : int32_t { BaseAni, DestroyImmediate, Boom };

// What becomes of it once it is dead.
struct UnitRemoveComponent {
  static constexpr float UNIT_BASE_REMOVE_TIME = 0.25f;
  static constexpr float UNIT_EXTRA_REMOVE_TIME = 1.25f;  // for all but planes
  static constexpr float BOOM_FLY_DISTANCE_BASE = 10;
  static constexpr float BOOM_FLY_TOTAL_TIME = 0.5f;
  static constexpr float BOOM_FLY_DSITANCE_FIX_MIN = 0.5f, BOOM_FLY_DSITANCE_FIX_MAX = 5;

  UnitRemoveType RemoveType = UnitRemoveType::BaseAni;
  float RemoveTime = 0;          // seconds that the body still stays
  bool HasEnqueue = false;       // it waits to be removed
  engine::Vector3 BoomFlyToPos;  // where a soldier is thrown to
  bool HasSetBoomPos = false;
  float RandomFix = 0;  // the length of that throw, as a multiple of BOOM_FLY_DISTANCE_BASE
};
