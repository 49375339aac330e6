#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/replay/BattleTypes.h"
#include "engine/animation/Curve.h"
#include "engine/core/Asset.h"

namespace engine {
struct EntityLook;
}

// A kind of bullet with its muzzle flash and its hit. Bullet and flash are each either an entity ("Ecs") or a
// pooled scene object. What ends in "Fix" is the range of a random factor.
struct BulletData {
  BulletType bulletType = BulletType::Armor_ToSky;
  engine::Vector2 bulletScaleFix{0.9f, 1.1f};
  engine::Vector3 hitDetalPos{5, 2.5f, 5};  // the scatter of its landing point
  engine::Vector2 hitScaleFix{0.9f, 1.1f};
  float BulletSpeed = 50;
  engine::Vector2 bulletSpeedFix{0.9f, 1.1f};
  float remainTime = 0;  // seconds that it stays after the hit

  // SettingManager reads them off the templates that are named below.
  std::shared_ptr<const engine::EntityLook> meshInstance, fireMeshInstance, hitMeshInstance;

  bool useEcsFireEffect = true;
  std::string fireEffectName;
  float fireEffectExistTime = 0.1f;
  bool fireFaceToCamera = false;
  engine::Vector3 fireEffectScale{1, 1, 1};

  bool useEcsBullet = true;
  std::string bulletName;
  engine::Vector3 bulletScale{0.05f, 0.2f, 0.2f};

  bool useEcsHitEffect = true;
  std::string hitEffectName;
  float hitEffectExistTime = 0.1f;
  bool hitFaceToCamera = false;
  engine::Vector3 hitEffectScale{1, 1, 1};
};
void Describe(engine::Class<BulletData>& type);

// All kinds of bullets.
class BulletSetting : public engine::Asset {
 public:
  float laserBaseWidth = 10;
  // A factor of that width, over the flight.
  engine::Curve laserSizeOverTime{std::vector<engine::Curve::Key>{{0, 1}, {1, 0}}};
  std::vector<BulletData> bulletDatas;
};
void Describe(engine::Class<BulletSetting>& type);
