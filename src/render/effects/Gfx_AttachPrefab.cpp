#include "render/effects/Gfx_AttachPrefab.h"

#include "app/pools/UT_PrefabPoolManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "render/effects/RD_Gfx.h"
#include "util/UT_Helper.h"

using engine::Random;

static constexpr auto PT_GFX = UT_PrefabPoolManager::PrefabType::PT_GFX;

void Gfx_AttachPrefab::OnEnabled() {
  m_fStartTime = engine::Clock::Now();
  m_bActive = true;
}

void Gfx_AttachPrefab::OnStep() {
  if (!m_bActive || engine::Clock::Now() < m_fStartTime + m_fDelayTime) return;
  m_bActive = false;
  float delay = 0;
  for (int i = 0; i < m_nRepeatCount; ++i) {
    UT_Helper::DelayFunc(engine::Bind<&Gfx_AttachPrefab::_emit>(this), delay);
    delay += Random::Range(m_fRepeatRandomTime.x, m_fRepeatRandomTime.y);
  }
}

void Gfx_AttachPrefab::_emit() {
  const auto pools = UT_PrefabPoolManager::Instance();
  engine::SceneObject* effect = pools->Alloc<engine::SceneObject>(PT_GFX, m_kPrefabName);
  if (!effect) return;

  engine::Transform& place = effect->GetTransform();
  place.SetLocalScale(engine::Vector3::One() * Random::Range(m_StartRandomScale.x, m_StartRandomScale.y));
  place.SetRotation(GetTransform().Rotation());
  const auto within = [](float reach) { return Random::Range(-reach, reach); };
  const engine::Vector3 offset{within(m_RandomRange.x), within(m_RandomRange.y), within(m_RandomRange.z)};
  place.SetPosition(GetTransform().Position() + offset);

  const auto gfx = effect->Get<RD_Gfx>();
  UT_Helper::DelayFunc({effect, [pools, effect] { pools->Dealloc(PT_GFX, effect); }},
                       gfx ? gfx->m_fTotalLiftTime : 0);
}

void Describe(engine::Class<Gfx_AttachPrefab>& type) {
  using T = Gfx_AttachPrefab;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kPrefabName>()
      .Field<&T::m_fDelayTime>()
      .Field<&T::m_nRepeatCount>()
      .Field<&T::m_fRepeatRandomTime>()
      .Field<&T::m_StartRandomScale>()
      .Field<&T::m_RandomRange>();
}
