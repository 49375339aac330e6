/*
 * Fires weapons, sends off guided missiles and blows models into flying pieces. A weapon is driven
 * through SK_Base: CanFire tests the cooldown, Fire stamps the start time and hands the socket to
 * the virtual OnFire, where a subclass spawns its effects. The two behaviours work on their own
 * from OnStep and share Launch, which clones a missile prefab and gives the clone its target. The
 * Describe functions register the fields and methods of these types with the engine.
 */
#include "battle/classic/prototypes/Weapons.h"

#include "engine/ai/GuidedMissile.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/effects/EffectPool.h"
#include "engine/input/Input.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "render/effects/DestroyInTime.h"

using engine::Clock;
using engine::Random;
using engine::SceneObject;
using engine::Transform;
using engine::Vector3;

static void Launch(const SceneObject& original, const Transform& from, Transform* target) {
  SceneObject& missile = SceneObject::Copy(original);
  missile.GetTransform().SetPosition(from.Position());
  missile.GetTransform().SetRotation(from.Rotation());
  missile.Get<engine::GuidedMissile>()->target = target;
}

// The start time 0 stands for a weapon that is ready at once. With a cooldown of 5, a shot at 12
// blocks it until the clock reaches 17.
bool SK_Base::CanFire(Transform* /*target*/, const Vector3& /*position*/) const {
  return m_fLastSkillStartTime == 0 || Clock::Now() >= m_fLastSkillStartTime + m_fSkillCD;
}

void SK_Base::Fire(int32_t socket, Transform* /*target*/, const Vector3& /*position*/) {
  m_fLastSkillStartTime = Clock::Now();
  OnFire(socket);
}

// A socket out of range spawns nothing, yet the cooldown runs, because Fire stamps the time before
// it calls this.
void SK_IsolateBullet::OnFire(int32_t socket) {
  if (socket < 0 || socket >= std::ssize(m_kFireSockets)) return;
  Transform& muzzle = *m_kFireSockets[socket];
  engine::EffectPool& pool = *engine::Single<engine::EffectPool>();
  if (m_kBulletFire) pool.Spawn(*m_kBulletFire, muzzle.Position(), muzzle.Rotation(), &muzzle);
  if (m_kBulletPrefab) pool.Spawn(*m_kBulletPrefab, muzzle.Position(), muzzle.Rotation());
}

void EffectControl::OnStep() {
  // The gap is drawn anew on each step, not once per volley, so short waits are favoured: never
  // under 0.2 and at most 1.5 plus a step. An empty list must leave here, since no index could be
  // drawn from it below.
  if (m_kExplorePoint.empty() || Clock::Now() < m_fLastExploreTime + Random::Range(0.2f, 1.5f)) return;
  m_fLastExploreTime = Clock::Now();
  // The upper bound is exclusive, as the index draw below needs too, so a volley has 1 to 4
  // missiles. Several may pick the same target.
  for (int missiles = Random::Range(1, 5); missiles > 0; --missiles) {
    const SceneObject& target = *m_kExplorePoint[Random::Range(0, static_cast<int>(m_kExplorePoint.size()))];
    Launch(*m_kMissilePrefab, m_kMissileLauncher->GetTransform(), &target.GetTransform());
  }
}

void FireDreadnought::OnStep() {
  if (!engine::Input::Current().IsPressed(engine::Key::Space)) return;
  for (const auto& silo : silos) Launch(*missilePrefab, *silo, target);
}

// Each blast goes off in the middle of its piece, so it throws that upwards. It lasts one fixed step.
void AT_Explosive::OnExplosive(int32_t force) {
  constexpr float mass = 2;
  // The force acts for a single step: 600 on a mass of 2 at an interval of 0.02 gives a speed of
  // 6.
  const float speed = static_cast<float>(force) / mass * engine::App::Current().FixedInterval();
  for (const auto& piece : m_kExplosiveComponents) {
    // Detached first, so that the piece flies by its own body and no longer follows the model.
    piece->SetParent(nullptr);
    piece->Owner()->Add<DestroyInTime>().DTime = 30;
    engine::RigidBody& body = piece->Owner()->Add<engine::RigidBody>();
    body.velocity = Vector3::Up() * speed;
    body.drag = 0.1f;
  }
}

void Describe(engine::Class<SK_Base>& type) {
  type.Base<engine::Component>().Field<&SK_Base::m_kFireSockets>().Field<&SK_Base::m_fSkillCD>();
}

void Describe(engine::Class<SK_IsolateBullet>& type) {
  type.Base<SK_Base>().Field<&SK_IsolateBullet::m_kBulletPrefab>().Field<&SK_IsolateBullet::m_kBulletFire>();
}

void Describe(engine::Class<SK_Missile>& type) {
  type.Base<SK_Base>().Field<&SK_Missile::m_iMissileCountPerShot>().Field<&SK_Missile::m_kMissilePrefab>();
}

void Describe(engine::Class<EffectControl>& type) {
  using T = EffectControl;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kMissilePrefab>()
      .Field<&T::m_kMissileLauncher>()
      .Field<&T::m_kExplorePoint>();
}

void Describe(engine::Class<FireDreadnought>& type) {
  using T = FireDreadnought;
  type.Base<engine::Behaviour>().Field<&T::missilePrefab>().Field<&T::silos>().Field<&T::target>();
}

void Describe(engine::Class<AT_Explosive>& type) {
  type.Base<engine::Component>()
      .Field<&AT_Explosive::m_kExplosiveComponents>()
      .Method<&AT_Explosive::OnExplosive>();
}
