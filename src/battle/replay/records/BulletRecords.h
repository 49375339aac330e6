#pragma once

#include "battle/replay/records/CommonRecords.h"

// Bullets are only seen; who dies is told by the report.

// Asks for a bullet.
struct BulletSpawnData {
  engine::Vector3 startPos;
  engine::Vector3 endPos;
  engine::Quaternion startRotation;           // of the shooter
  EntityType entityType = EntityType::Armor;  // of the shooter
  BulletType bulletType = BulletType::Armor_ToSky;
};

enum class BulletState : int16_t { New, InFlight, Arrived, Spent };

struct BulletComponent {
  int32_t bulletId = 0;
  engine::Vector3 startPos;
  engine::Vector3 endPos;
  engine::Quaternion startRotation;
  BulletState state = BulletState::New;
  float distance = 0;  // in a straight line from the shooter to its target
  float speed = 0;
  float totalTime = 0;  // seconds since it was spent
  BulletType bulletType = BulletType::Armor_ToSky;
};

// On a bullet that keeps track of its shooter.
struct BulletFollowComponent {
  engine::Vector3 AttackerDirection;
  engine::Entity Attacker;
  engine::Vector3 AttackPosition;
};

// A muzzle flash.
struct FireEffectComponent {
  float existTime = 0;  // seconds left
};

// Of a bullet or flash that points that way.
inline engine::Quaternion BulletRotation(const engine::Vector3& direction) {
  return engine::Quaternion::Look(direction, engine::Vector3::Forward());
}
