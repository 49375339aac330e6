#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/SceneObject.h"

// A weapon of a vehicle.
class SK_Base : public engine::Component {
 public:
  virtual bool CanFire(engine::Transform* target, const engine::Vector3& position) const;
  // Also during its cooldown.
  virtual void Fire(int32_t socket, engine::Transform* target, const engine::Vector3& position);
  virtual void EndFire() {}
  virtual void OnFire(int32_t /*socket*/) {}

  std::vector<engine::Ref<engine::Transform>> m_kFireSockets;  // its muzzles
  float m_fSkillCD = 0;
  double m_fLastSkillStartTime = 0;  // 0 until it has fired
};
void Describe(engine::Class<SK_Base>& type);

// Takes a flash and a bullet from the scene's EffectPool. The flash stays on the muzzle.
class SK_IsolateBullet : public SK_Base {
 public:
  void OnFire(int32_t socket) override;

  engine::Ref<engine::SceneObject> m_kBulletPrefab, m_kBulletFire;
};
void Describe(engine::Class<SK_IsolateBullet>& type);

// Only keeps its cooldown; nothing is launched.
class SK_Missile : public SK_Base {
 public:
  int32_t m_iMissileCountPerShot = 0;
  engine::Ref<engine::SceneObject> m_kMissilePrefab;
};
void Describe(engine::Class<SK_Missile>& type);

// An endless barrage of guided missiles.
class EffectControl : public engine::Behaviour {
 public:
  engine::Ref<engine::SceneObject> m_kMissilePrefab, m_kMissileLauncher;
  std::vector<engine::Ref<engine::SceneObject>> m_kExplorePoint;  // the targets

 private:
  void OnStep() override;

  double m_fLastExploreTime = 0;
};
void Describe(engine::Class<EffectControl>& type);

// A salvo of them whenever the space key is pressed.
class FireDreadnought : public engine::Behaviour {
 public:
  engine::Ref<engine::SceneObject> missilePrefab;
  std::vector<engine::Ref<engine::Transform>> silos;
  engine::Ref<engine::Transform> target;

 private:
  void OnStep() override;
};
void Describe(engine::Class<FireDreadnought>& type);

// Blows the pieces of a model apart.
class AT_Explosive : public engine::Component {
 public:
  void OnExplosive(int32_t force);

  std::vector<engine::Ref<engine::Transform>> m_kExplosiveComponents;
};
void Describe(engine::Class<AT_Explosive>& type);
