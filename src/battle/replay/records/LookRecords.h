#pragma once

#include "battle/replay/records/CommonRecords.h"

// How units and traps are animated, and their shadows.

// What the animation keeps in both qualities.
struct AnimationRecord {
  EntityType unitType = EntityType::Armor;
  int16_t level = 0;
  AnimationEnum AnimationState = AnimationEnum::idle;  // the clip that is shown
  TeamType camp = TeamType::Team_Atk;
  float attackInteval = 0;  // seconds between two shots
  float attackTime = 0;     // seconds since the last one
  int32_t eventFrame = 0;
  bool hasTriggered = false;  // this attack has fired its shot
};

// In low quality, where the animation system draws the entity itself.
struct AnimationComponent : AnimationRecord {
  float drawTime = 0;  // in frames of the clip
};

// In high quality, beside an engine::EntityRenderer and an engine::MaterialValue. The four clips are bands of
// 0.25, and the value has: x the start of the clip's band, y the seconds of a cycle, z the entity's offset in
// it, w the coordinate that is shown.
struct AnimationHighComponent : AnimationRecord {
  float curTime = 0;
  _Float16 extraTime = 0;  // seconds since the state last changed the clip, below 1
};

// On a unit or trap.
struct ShadowRefComponent {
  engine::Entity refShadow;
};
// On the same: the place that its shadow follows.
struct ShadowPositionComponent {
  engine::Vector3 CachePosition;
};

struct Shadow_Filter {};
// On a shadow.
struct UnitRefShadowComponent {
  engine::Entity refUnit;
};
