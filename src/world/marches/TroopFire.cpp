#include "world/marches/TroopFire.h"

#include "app/time/UT_TimeManager.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "render/audio/AD_AudioManager.h"
#include "render/effects/RD_Gfx.h"
#include "render/effects/RD_GfxManager.h"
#include "world/marches/TroopFigures.h"

using engine::Random;
using engine::Ref;
using engine::Tweens;
using engine::Vector3;

static double Now() {
  return UT_TimeManager::Instance()->GetProcessTime();
}

static Vector3 Scattered(const Vector3& kPoint) {
  return kPoint + Vector3{Random::Range(-0.5f, 0.5f), Random::Range(0.5f, 1.0f), Random::Range(-0.5f, 0.5f)};
}

static void PlaySound(int32_t iSoundID, const Vector3& kPosition) {
  AD_AudioManager::Instance()->Play3D(iSoundID, kPosition, 25, 40);
}

Ref<RD_Gfx> TroopFire::_take(const std::string& kName, const Vector3& kPosition) const {
  const auto object = UT_PrefabPoolManager::Instance()->Alloc<engine::SceneObject>(m_kStyle.pool, kName);
  if (!object) return nullptr;
  const Ref<RD_Gfx> effect = object->Get<RD_Gfx>();
  if (!effect) {
    UT_PrefabPoolManager::Instance()->Dealloc(m_kStyle.pool, object);
    return nullptr;
  }
  object->GetTransform().SetLocalRotation({});
  object->GetTransform().SetPosition(kPosition);
  effect->Init();
  effect->Active(Now(), 0);
  return effect;
}

void TroopFire::_letPlay(RD_Gfx& kEffect) const {
  kEffect.m_iGfxHandler = RD_GfxManager::Instance()->RegisterActiveGfx(
      &kEffect, true, Now() + kEffect.GetLastTime(), 1, true, m_kStyle.pool);
}

void TroopFire::Volley(int32_t iUnitID, const std::string& kEffect, const Vector3& kFrom,
                       const Vector3& kForward, const Vector3& kTarget) {
  const Ref<RD_Gfx> effect = _take(kEffect, kFrom);
  if (!effect) return;
  effect->GetTransform().SetForward(kForward);
  _letPlay(*effect);
  const auto blast = [=, this, count = m_iClearCount] {
    if (count == m_iClearCount) PlayBlast(iUnitID, kTarget);
  };
  Tweens::Call(0.3f, {this, blast});
}

void TroopFire::Fire(int32_t iUnitID, const Vector3& kFrom, const Vector3& kTarget) {
  constexpr int32_t infantry = 2, artillery = 3;
  const auto* row = TroopFigures::RowOf(iUnitID);
  const Ref<RD_Gfx> bullet = row ? _take(std::string(row->Bullet), kFrom) : nullptr;
  if (!bullet) return;
  engine::Transform& place = bullet->GetTransform();
  const Vector3 aim = Scattered(kTarget);
  place.SetForward(aim - kFrom);
  if (m_kStyle.isHeard) PlaySound(row->AttackSound, kFrom);
  if (row->UnitPosType == infantry) return _letPlay(*bullet);

  m_fBulletList.push_back(bullet);
  const float seconds = Distance(kFrom, aim) / static_cast<float>(std::max(1, row->FireSpeed));
  engine::Tween& flight = row->UnitPosType == artillery
                              ? Tweens::Jump(&place, aim, row->FireHight, 1, seconds)
                              : Tweens::Move(&place, aim, seconds);
  flight.OnStep({&place, [&place, last = kFrom]() mutable {
                   const Vector3 step = place.Position() - std::exchange(last, place.Position());
                   if (step.Length() > 0.01f) place.SetForward(step);
                 }});
  flight.OnCompleted({this, [=, this] {
                        std::erase(m_fBulletList, bullet);
                        _land(bullet);
                        PlayBlast(iUnitID, kTarget);
                      }});
}

void TroopFire::_land(Ref<RD_Gfx> kBullet) {
  if (!kBullet) return;
  kBullet->Deactive();
  UT_PrefabPoolManager::Instance()->Dealloc(m_kStyle.pool, kBullet->Owner());
}

void TroopFire::PlayBlast(int32_t iUnitID, const Vector3& kPoint) {
  const auto* row = TroopFigures::RowOf(iUnitID);
  if (!row || row->Blast.empty()) return;
  if (Random::Range(m_kStyle.leastGap, m_kStyle.greatestGap) >= engine::Clock::Now() - m_fBlastTick) return;
  m_fBlastTick = engine::Clock::Now();
  const Vector3 place = Scattered(kPoint);
  const Ref<RD_Gfx> blast = _take(std::string(row->Blast), place);
  if (!blast) return;
  _letPlay(*blast);
  if (m_kStyle.isHeard) PlaySound(row->BlastSound, place);
}

void TroopFire::UpdateEffect() {
  for (const Ref<RD_Gfx>& bullet : m_fBulletList)
    if (bullet) bullet->Play(Now(), 1);
}

void TroopFire::Clear() {
  ++m_iClearCount;
  for (const Ref<RD_Gfx>& bullet : std::exchange(m_fBulletList, {})) {
    if (bullet) Tweens::Kill(&bullet->GetTransform());
    _land(bullet);
  }
}
