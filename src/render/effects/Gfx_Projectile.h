#pragma once

#include <optional>

#include "engine/effects/ParticleSystem.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"

// Flies straight forwards until it hits something, leaves an impact effect there and destroys its object.
class Gfx_Projectile : public engine::Behaviour {
 public:
  // The notices of engine::EffectPool.
  void OnSpawned();
  void OnDespawned() {}

  // Ends the emission; only the delayed systems keep their live particles.
  void Delay();
  void OnProjectileDestroy() { engine::Destroy(Owner()); }
  // Pushes the rigid body that it has hit, by that speed.
  void ApplyForce(float force);

 private:
  friend void Describe(engine::Class<Gfx_Projectile>& type);

  void OnCreated() override;
  void OnStep() override;
  void Fly(float seconds);
  void Land();

  uint32_t layerMask = 0;  // a bit for each layer that stops it
  float lifeTime = 5;      // of a flight that hits nothing
  float velocity = 300;
  float RaycastAdvance = 2;   // how many frames it looks ahead, so that it passes through nothing thin
  bool DelayDespawn = false;  // it stays for despawnDelay seconds after a hit
  float despawnDelay = 0;
  engine::Ref<engine::SceneObject> m_kHitEffect;  // a template; its copy gets the message "OnAlloc"
  std::vector<engine::Ref<engine::ParticleSystem>> delayedParticles;

  std::vector<engine::Ref<engine::ParticleSystem>> particles;
  std::optional<engine::RayHit> hitPoint;
  bool isFXSpawned = false;
  float timer = 0;
};
