#include "render/effects/Gfx_Projectile.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/physics/RigidBody.h"

using engine::ParticleSystem;

void Gfx_Projectile::OnCreated() {
  particles = Owner()->GetAllBelow<ParticleSystem>();
}

void Gfx_Projectile::OnSpawned() {
  timer = 0;
  hitPoint.reset();
  isFXSpawned = false;
}

void Gfx_Projectile::OnStep() {
  if (hitPoint)
    Land();
  else
    Fly(engine::Clock::Delta());
  timer += engine::Clock::Delta();
}

void Gfx_Projectile::Fly(float seconds) {
  const engine::Ray ray{GetTransform().Position(), GetTransform().Forward()};
  const float step = seconds * velocity;
  hitPoint = engine::Physics::Cast(ray, std::abs(step) * RaycastAdvance, layerMask);
  if (hitPoint && DelayDespawn) {
    timer = 0;
    Delay();
  }
  if (!hitPoint && timer >= lifeTime) OnProjectileDestroy();
  GetTransform().SetPosition(ray.At(step));
}

void Gfx_Projectile::Land() {
  if (!std::exchange(isFXSpawned, true) && m_kHitEffect) {
    engine::SceneObject& impact = engine::SceneObject::Copy(*m_kHitEffect);
    impact.GetTransform().SetPosition(hitPoint->point + hitPoint->normal * 0.2f);
    impact.GetTransform().SetRotation({});
    impact.Send("OnAlloc");
  }
  if (!DelayDespawn || timer >= despawnDelay) OnProjectileDestroy();
}

void Gfx_Projectile::Delay() {
  if (delayedParticles.empty()) return;
  for (const engine::Ref<ParticleSystem>& system : particles) {
    if (!system) continue;
    system->Stop(false);
    if (std::ranges::count(delayedParticles, system) == 0) system->Clear(false);
  }
}

void Gfx_Projectile::ApplyForce(float force) {
  if (hitPoint) engine::RigidBody::Push(*hitPoint, GetTransform().Forward() * force);
}

void Describe(engine::Class<Gfx_Projectile>& type) {
  using T = Gfx_Projectile;
  type.Base<engine::Behaviour>()
      .Field<&T::layerMask>()
      .Field<&T::lifeTime>()
      .Field<&T::despawnDelay>()
      .Field<&T::velocity>()
      .Field<&T::RaycastAdvance>()
      .Field<&T::DelayDespawn>()
      .Field<&T::m_kHitEffect>()
      .Field<&T::delayedParticles>()
      .Method<&T::OnSpawned>()
      .Method<&T::OnDespawned>();
}
