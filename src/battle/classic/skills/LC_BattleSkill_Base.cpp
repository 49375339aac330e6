/*
 * Gives hero skills their common course: start, rounds, hits, and return to the effect pool.
 * InitSkill resets a pooled object and calls _start; UpdateRound fires it whenever its cooldown
 * allows; OnEndFire releases what it borrowed and then gives back the object itself. Hit effects
 * run as tasks apart from the skill, with copies of all they need, so they can outlast it. Derived
 * skills change single steps by overriding _start, _isOver, _release or OnHit.
 */
#include "battle/classic/skills/LC_BattleSkill_Base.h"

#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "battle/classic/rules/LC_BattleHelper.h"
#include "battle/classic/scenes/ClassicBattleScene.h"
#include "battle/classic/units/LC_BattleUnitBase.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/core/Random.h"
#include "render/audio/AD_AudioManager.h"
#include "render/effects/RD_Gfx.h"

using engine::Quaternion;
using engine::Random;
using engine::Ref;
using engine::SceneObject;
using engine::Task;
using engine::Transform;
using engine::Vector3;

namespace {

// Borrowing and returning must name the same kind of pool, so both take it from here.
constexpr auto pool = UT_PrefabPoolManager::PrefabType::PT_GFX_RTS;

// The tweens are ended first; otherwise they would go on moving the object after its return, even
// when it is in use again.
void Return(SceneObject& effect) {
  engine::Tweens::Kill(&effect.GetTransform());
  UT_PrefabPoolManager::Instance()->Dealloc(pool, &effect);
}

void PlaySound(const std::string& name, float volume, const Vector3& position) {
  if (name.empty()) return;
  AD_AudioManager::Instance()->Play3D(AD_AudioManager::AudioChannelType::ACT_SFX, name, volume, 1, 2, 0.5f,
                                      nullptr, position, 100, 200);
}

// Copies the skill's settings when the hit is ordered, so that a delayed hit reads nothing from
// the skill. The sound is left empty when the skill has no hitEffectName, whatever effect is named
// here.
struct HitEffect {
  HitEffect(const LC_BattleSkill_Base& skill, std::string name, const Vector3& scale)
      : name(std::move(name)),
        sound(skill.hitEffectName.empty() ? std::string() : skill.hitSoundName),
        volume(skill.hitSoundVolume),
        scale(scale) {}

  // The sound comes first, so it is heard even if the pool yields no object. Without a rotation
  // the object keeps the one it has.
  void Show(const Vector3& position, const std::optional<Quaternion>& rotation) const {
    PlaySound(sound, volume, position);
    const Ref<SceneObject> object = UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(pool, name);
    if (!object) return;
    if (const auto battle = ClassicBattleScene::Shown()) battle->RecordGfx(object);
    object->GetTransform().SetPosition(position);
    object->GetTransform().SetLocalScale(scale);
    if (rotation) object->GetTransform().SetRotation(*rotation);

    RD_Gfx* gfx = object->Get<RD_Gfx>();
    if (!gfx) return;
    gfx->Init();
    gfx->Active(UT_TimeManager::Instance()->GetProcessTime(), 0);
    const auto release = [gfx] {
      gfx->Deactive();
      Return(*gfx->Owner());
    };
    // Gives the effect back after its own lifetime, which is known only from its RD_Gfx.
    LC_BattleHelper::DelayFunc({gfx, release}, gfx->m_fTotalLiftTime);
  }

  std::string name, sound;
  float volume;
  Vector3 scale;
};

// The parameters are values because the task goes on after its caller has returned; references
// could dangle during the wait.
Task ShowAt(HitEffect effect, Vector3 position, std::optional<Quaternion> rotation, float delay) {
  co_await engine::Seconds(delay);
  effect.Show(position, rotation);
}

Task ShowOn(HitEffect effect, Ref<Transform> target, float delay) {
  co_await engine::Seconds(delay);
  // The target is checked and its position read after the wait: the unit may have moved or gone by
  // then.
  if (target) effect.Show(target->Position(), {});
}

}  // namespace

// All state is set before _start, since the overrides read the position, rotation and side. A last
// start time of 0 means that it has not fired yet, so CanFire allows the first shot at once.
void LC_BattleSkill_Base::InitSkill(int32_t skillID, const Vector3& position, const Quaternion& rotation,
                                    bool isDefender) {
  m_SkillID = skillID;
  m_fLastSkillStartTime = 0;
  m_IsDefender = isDefender;
  m_StartPos = position;
  m_Rotation = rotation;
  m_fCreateTime = _processTime();
  m_kGfx = Get<RD_Gfx>();
  m_bReturned = false;
  _start();
}

// Does nothing for a skill without rounds. In the sand scene it fires when the cooldown is over:
// with a cooldown of 3 and a shot at 10, the next comes at 13 or later. A replay only notes the
// time and does not fire from here.
void LC_BattleSkill_Base::UpdateRound(double currentTime) {
  if (m_LastRound < 1) return;
  const SceneType scene = LC_SceneManager::Instance()->GetCurrentShowSceneType();
  const bool fires = scene == SceneType::ST_FIGHT_SAND && CanFire(SkillPosition(), currentTime);
  if (fires) Fire();
  if (fires || scene == SceneType::ST_FIGHT_REPLAY) m_fLastSkillStartTime = currentTime;
}

// A skill with rounds left is never over by this rule. Others last as long as their RD_Gfx:
// created at 20 with a lifetime of 4, one is over after 24. Without a lifetime or a creation time
// it is over at once.
bool LC_BattleSkill_Base::_isOver() const {
  if (m_LastRound > 0) return false;
  if (!m_kGfx || m_kGfx->m_fTotalLiftTime <= 0 || m_fCreateTime <= 0) return true;
  return _processTime() > m_fCreateTime + m_kGfx->m_fTotalLiftTime;
}

void LC_BattleSkill_Base::OnEndFire() {
  // The flag is set before anything is released, so a second call does nothing and the object
  // can't go to the pool twice.
  if (std::exchange(m_bReturned, true)) return;
  _release();
  Return(*Owner());
}

bool LC_BattleSkill_Base::CanFire(const Vector3& /*aim*/, double currentTime) const {
  return m_fLastSkillStartTime <= 0 || currentTime >= m_fLastSkillStartTime + m_fSkillCD;
}

void LC_BattleSkill_Base::OnFire() {
  if (const auto battle = ClassicBattleScene::Shown()) battle->RecordGfx(Owner());
}

// Hits nobody by itself; co_return makes it a task that is done as soon as it runs.
Task LC_BattleSkill_Base::Hit(std::vector<Ref<LC_BattleUnitBase>> /*units*/) {
  co_return;
}

void LC_BattleSkill_Base::OnHit(LC_BattleUnitBase* unit) {
  _showHit(*unit, 0);
}

void LC_BattleSkill_Base::_showHit(const LC_BattleUnitBase& unit, float delay) const {
  const Ref<ClassicBattleScene> battle = ClassicBattleScene::Shown();
  // The scene runs the task, not the skill, whose object may be back in the pool before the delay
  // is over.
  if (battle && !hitEffectName.empty())
    battle->RunTask(PlayHitGfx(hitEffectName, GetHitEffectRandomScale(), &unit.GetTransform(), delay));
}

// With two entries only their x counts, and one factor serves all axes, so the shape is kept. A
// single entry is taken as it is, and none means full size.
Vector3 LC_BattleSkill_Base::GetEffectRandomScale() const {
  if (m_EffectScale.size() < 2) return m_EffectScale.empty() ? Vector3::One() : m_EffectScale[0];
  return Vector3::One() * Random::Range(m_EffectScale[0].x, m_EffectScale[1].x);
}

Vector3 LC_BattleSkill_Base::GetHitEffectRandomScale() const {
  if (m_HitEffectScale.size() < 2) return m_HitEffectScale.empty() ? Vector3::One() : m_HitEffectScale[0];
  const Vector3 &low = m_HitEffectScale[0], &high = m_HitEffectScale[1];
  // Each axis is drawn by itself, so unlike the skill's own effect a hit may be stretched.
  return {Random::Range(low.x, high.x), Random::Range(low.y, high.y), Random::Range(low.z, high.z)};
}

// x and y are the bounds of the speed. Each call draws anew; a caller that needs one speed twice
// must keep it.
float LC_BattleSkill_Base::GetSkillSpeed() const {
  return Random::Range(m_SkillSpeed.x, m_SkillSpeed.y);
}

void LC_BattleSkill_Base::PlayFireSound() const {
  PlaySound(fireSoundName, fireSoundVolume, GetTransform().Position());
}

void LC_BattleSkill_Base::_playHitSound() const {
  if (!hitEffectName.empty()) PlaySound(hitSoundName, hitSoundVolume, GetTransform().Position());
}

// Not a coroutine itself: the HitEffect is built during the call, so name and scale need not live
// until the effect is shown.
Task LC_BattleSkill_Base::PlayHitGfx(const std::string& name, const Vector3& scale, Transform* target,
                                     float delay) const {
  return ShowOn(HitEffect(*this, name, scale), target, delay);
}

Task LC_BattleSkill_Base::PlayHitGfx(const std::string& name, const Vector3& scale, const Vector3& position,
                                     const std::optional<Quaternion>& rotation, float delay) const {
  return ShowAt(HitEffect(*this, name, scale), position, rotation, delay);
}

Task LC_BattleSkill_Base::PlayHitGfx(const std::string& name, const Vector3& scale, const Vector3& position,
                                     float delay) const {
  return PlayHitGfx(name, scale, position, std::nullopt, delay);
}

double LC_BattleSkill_Base::_processTime() {
  return UT_TimeManager::Instance()->GetProcessTime();
}

Ref<SceneObject> LC_BattleSkill_Base::_alloc(const std::string& name, Transform* parent) {
  return UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(pool, name, parent);
}

void LC_BattleSkill_Base::_dealloc(Objects& effects) {
  // The list is emptied before the loop, so a repeated release finds nothing to return twice.
  for (const Ref<SceneObject>& effect : std::exchange(effects, {}))
    if (effect) Return(*effect);
}

// Null when no battle is shown; callers must check it.
Ref<Transform> LC_BattleSkill_Base::_launchPoint() const {
  const Ref<ClassicBattleScene> battle = ClassicBattleScene::Shown();
  return battle ? battle->GetSkillBeginTranform(m_IsDefender) : nullptr;
}

// Lists the settings only. What InitSkill sets anew for each use is left out.
void Describe(engine::Class<LC_BattleSkill_Base>& type) {
  using T = LC_BattleSkill_Base;
  type.Base<engine::Behaviour>()
      .Field<&T::m_SkillSpeed>()
      .Field<&T::m_OffsetPos>()
      .Field<&T::m_EffectScale>()
      .Field<&T::m_HitEffectScale>()
      .Field<&T::m_fSkillCD>()
      .Field<&T::fireEffectName>()
      .Field<&T::fireSoundName>()
      .Field<&T::fireSoundVolume>()
      .Field<&T::hitEffectName>()
      .Field<&T::hitSoundName>()
      .Field<&T::hitSoundVolume>();
}
