/*
 * Moves and times the objects and effects of the hero skills. InitSkill of the base class stores
 * position, rotation and side and then calls _start, from which each kind here takes its own
 * course. Flights are engine tweens, and the callbacks at their end place the hit effects. What
 * _alloc borrows is kept in lists, which _release gives back when the skill ends. The volley and
 * the jumping bullets note a landing in m_kSecondStartTime and count their end from it, so _start
 * and _release must leave no old time there to end the next use early.
 */
#include "battle/classic/skills/BattleSkills.h"

#include "battle/classic/rules/LC_BattleHelper.h"
#include "battle/classic/rules/RandomInDisc.h"
#include "battle/classic/scenes/ClassicBattleScene.h"
#include "battle/classic/units/LC_BattleUnitBase.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "util/UT_Math.h"

using engine::Ease;
using engine::Random;
using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using engine::Tweens;
using engine::Vector3;

namespace {

// Seconds for the distance: 60 at speed 20 take 3. A speed of zero or less gives 0, so that
// nothing is divided by it.
float FlightTime(const LC_BattleSkill_Base& skill, float distance) {
  const float speed = skill.GetSkillSpeed();
  return speed > 0 ? distance / speed : 0;
}

// For the steps of its tween.
engine::Callback<void()> FacingItsWay(Transform* shot) {
  // The last position is shared state of the callback, so it lasts from step to step.
  // std::exchange yields the old position while it stores the new one. A step without movement is
  // left out, as it has no direction to face.
  return {shot, [shot, last = std::make_shared<Vector3>(shot->Position())] {
            const Vector3 now = shot->Position();
            if (now != *last) shot->SetForward(now - std::exchange(*last, now));
          }};
}

}  // namespace

// Without a launch point the flight begins where the object already is. The time is worked out
// once for both tweens, because GetSkillSpeed draws a new speed on each call and the growth would
// otherwise not end with the flight.
void LC_BattleSkill_1002001::_start() {
  Transform& pose = GetTransform();
  if (const Ref<Transform> launch = _launchPoint()) pose.SetPosition(launch->Position());
  pose.SetLocalScale({});
  const float seconds = FlightTime(*this, UT_Math::ComputeLineLengthXY(pose.Position(), m_StartPos));
  Tweens::Move(&pose, m_StartPos, seconds).SetEase(Ease::Linear);
  Tweens::Scale(&pose, GetEffectRandomScale(), seconds).SetEase(Ease::Linear);
}

// ---- The volley

void LC_BattleSkill_1003001::_start() {
  constexpr float height = 10, distanceBehind = 30;
  m_kSecondStartTime.reset();
  if (ClassicBattleScene::Shown()) m_kSkillBeginTransform = _launchPoint();
  if (!m_kSkillBeginTransform) return;
  // For a launch point at the origin that faces (0, 0, 1), and no turn in m_Rotation, this is (0,
  // 10, -30).
  m_kStartPos = m_kSkillBeginTransform->Position() + Vector3::Up() * height -
                m_Rotation * m_kSkillBeginTransform->Forward() * distanceBehind;
  GetTransform().SetPosition(m_kStartPos);
  GetTransform().SetLocalScale(Vector3::One());
  // DoPath turns this object's forward by m_Rotation. The object itself must stay unturned, or a
  // rotation left from earlier use would be added to that.
  GetTransform().SetRotation({});
}

void LC_BattleSkill_1003001::UpdateRound(double currentTime) {
  constexpr float lingerTime = 6;  // the hits play for five seconds
  LC_BattleSkill_Base::UpdateRound(currentTime);
  // Counts from the first landing: if that was at 12, the skill ends once the time is past 18.
  // OnEndFire clears the start time through _release, so later rounds stop here.
  if (!m_kSecondStartTime || _processTime() <= *m_kSecondStartTime + lingerTime) return;
  if (m_fSkillCD < lingerTime) engine::Log::Error("Dealloc Time Greater than CD time");
  OnEndFire();
}

void LC_BattleSkill_1003001::_release() {
  _dealloc(m_kHitGfxList);
  _dealloc(m_kGfxList);
  m_kSecondStartTime.reset();
}

void LC_BattleSkill_1003001::AllocGfx(const Vector3& target) {
  const Ref<SceneObject> shot = m_kSkillBeginTransform ? _alloc(fireEffectName) : nullptr;
  if (!shot) return;
  // A skill component on the borrowed object would run a course of its own. Here the object is
  // only a shot that the tween moves.
  for (const auto& skill : shot->GetAll<LC_BattleSkill_Base>()) engine::Destroy(skill);
  shot->GetTransform().SetPosition(m_kSkillBeginTransform->Position());
  shot->GetTransform().SetRotation({});
  shot->GetTransform().SetLocalScale(GetHitEffectRandomScale());
  m_kGfxList.push_back(shot);
  DoPath(shot, target);
}

// Lays points at equal steps along the skill's direction and then the target itself. With 3 points
// and a distance of 40 the spacing is 10: they lie near 10, 20 and 30, strayed sideways by up to
// 3.3, 1.7 and 1.1, so the path gets steadier towards its end.
void LC_BattleSkill_1003001::DoPath(SceneObject* shot, const Vector3& target) {
  const float distance = Distance(m_kStartPos, target);
  // The lower bound of 0 keeps the divisor at 1 or more, even for a negative setting; the shot
  // then goes straight to the target.
  const float spacing = distance / static_cast<float>(std::max(m_kPathNumber, 0) + 1);
  const Vector3 step = m_Rotation * GetTransform().Forward() * spacing;
  std::vector<Vector3> points;
  for (int32_t i = 1; i <= m_kPathNumber; ++i) {
    const auto steps = static_cast<float>(i);
    points.push_back(RandomRange(GetTransform().Position() + step * steps, spacing / (3 * steps)));
  }
  points.push_back(target);
  Transform* pose = &shot->GetTransform();
  Tweens::Follow(pose, std::move(points), FlightTime(*this, distance))
      .SetEase(Ease::InQuart)
      .OnStep(FacingItsWay(pose))
      .OnCompleted({this, [this, pose, target] { _land(*pose, target); }});
}

void LC_BattleSkill_1003001::_land(Transform& shot, const Vector3& target) {
  // After the skill has ended its lists are already given back, and an effect added now would miss
  // that.
  if (m_bReturned) return;
  // Only the first landing sets the time; later ones must not put off the end.
  if (!m_kSecondStartTime) m_kSecondStartTime = _processTime();
  // The landed shot is merely shrunk out of sight. It stays in m_kGfxList until _release.
  shot.SetLocalScale({});
  const Ref<SceneObject> hit = _alloc(hitEffectName);
  if (!hit) return;
  hit->GetTransform().SetPosition(target);
  m_kHitGfxList.push_back(hit);
}

// The radius bounds x only. The height strays by up to t.y itself, so a point at height 10 ends
// between 0 and 20.
Vector3 LC_BattleSkill_1003001::RandomRange(const Vector3& t, float r) {
  return t + Vector3{Random::Range(-r, r), Random::Range(-t.y, t.y), 0};
}

Vector3 LC_BattleSkill_1003001::RandomCircle(const Vector3& t, float r) {
  return t + RandomInDisc(r);
}

// ---- Effects that stay in their place

void LC_BattleSkill_1004001::_start() {
  GetTransform().SetPosition(m_StartPos);
  OnFire();
}

// For 3004 there are 3 columns and 4 rows, 12 places in all. The loop fills 11 of them, as the
// skill's own object takes place 0. Number 4 lands in column 1, row 1, which is (5, 0, 5) before
// rotation and centering; the centering is (-7.5, 0, -10). With no columns or no rows the loop
// does not run, so i is never divided by zero.
void LC_BattleSkill_1006001::CreateSquareEffect(int32_t iGfxNum, const std::string& effectName,
                                                const Quaternion& rotation) {
  constexpr float spacing = 5;
  const auto offset = [&](int32_t column, int32_t row) {
    return rotation * Vector3(static_cast<float>(column), 0, static_cast<float>(row)) * spacing;
  };
  const int32_t columns = iGfxNum / 1000, rows = iGfxNum % 1000;
  const Vector3 centering = -offset(columns, rows) / 2;
  // Gives back the grid of an earlier call before a new one is laid.
  _dealloc(m_kGfxList);
  GetTransform().SetPosition(GetTransform().Position() + centering);
  for (int32_t i = 1; i < columns * rows; ++i) {
    const Ref<SceneObject> effect = _alloc(effectName);
    if (!effect) continue;
    effect->GetTransform().SetRotation(rotation);
    effect->GetTransform().SetPosition(m_StartPos + offset(i % columns, i / columns) + centering);
    m_kGfxList.push_back(effect);
  }
}

void LC_BattleSkill_FullScreen::OnHit(LC_BattleUnitBase* unit) {
  _playHitSound();
  _showHit(*unit, Random::Range(0.0f, 4.0f));
}

void LC_BattleSkill_1012001::OnHit(LC_BattleUnitBase* unit) {
  _playHitSound();
  _showHit(*unit, Random::Range(0.0f, 1.0f));
}

// ---- The jumping bullets

void LC_BattleSkill_1008001::FireBullet(Transform* t, int32_t i) {
  const Ref<Transform> launch = _launchPoint();
  if (!launch) return;
  // Needs no check of its own: _launchPoint yields null when no battle is shown.
  const Ref<ClassicBattleScene> battle = ClassicBattleScene::Shown();
  if (battle->m_eSceneType == SceneType::ST_FIGHT_REPLAY) {
    m_kTargetHeightStart /= 2;
    m_kTargetHeightEnd /= 2;
  }
  ClassicBattleScene::Units enemies;
  battle->GetAllUnit(m_IsDefender, enemies);
  const auto aside = [i] {
    return static_cast<float>(i % 2 ? Random::Range(-50, -30) : Random::Range(30, 50));
  };
  const Vector3 start = launch->Position() + launch->Up() * m_kTargetHeightStart;
  Vector3 end = LC_BattleHelper::GetCentralGeoCoordinate(enemies) + Vector3::Up() * m_kTargetHeightEnd;
  // Both offsets share the sign that i decides: bullet 1 goes 30 to 50 towards negative x and z,
  // bullet 2 as far towards positive.
  if (i > 0) end += {aside(), 0, aside()};

  t->SetPosition(start);
  t->SetLocalScale(Vector3::One());
  Tweens::Jump(t, end, m_kJumpPower, m_kNumJunms, FlightTime(*this, Distance(start, end)))
      .SetEase(Ease::InQuad)
      .OnStep(FacingItsWay(t))
      .OnCompleted({this, [this, t, end] { OnEndFirstStep(*t, end); }});
}

void LC_BattleSkill_1008001::OnEndFirstStep(Transform& bullet, const Vector3& point) {
  bullet.SetLocalScale({});
  const Ref<ClassicBattleScene> battle = ClassicBattleScene::Shown();
  if (m_bReturned || !battle) return;
  // Each arrival overwrites the time, unlike in the volley, so the end is counted from the latest
  // one. This comes before the allocation, so the skill also ends when the pool has no effect to
  // give.
  m_kSecondStartTime = _processTime();
  const Ref<SceneObject> effect = _alloc(hitEffectName, battle->GetSkillMiddleTranform(m_IsDefender));
  if (!effect) return;
  effect->GetTransform().SetPosition(point);
  effects.push_back(effect);
}

bool LC_BattleSkill_1008001::_isOver() const {
  constexpr float playTime = 2;
  return m_kSecondStartTime && _processTime() > *m_kSecondStartTime + playTime;
}

// ---- The scatters

void LC_BattleSkill_Scatter::_start() {
  targetPos = m_StartPos;
  HitEffectTime = 0;
  OnFire();
}

// targetPos is empty until _start has run, and the skill can't be over before that.
bool LC_BattleSkill_Scatter::_isOver() const {
  return targetPos && Distance(GetTransform().Position(), *targetPos) < 0.1f;
}

void LC_BattleSkill_Scatter::OnStep() {
  constexpr float interval = 0.8f;
  // The end is checked before anything is scattered, so a skill that has arrived adds no more
  // hits.
  if (IsEnd()) return OnEndFire();
  HitEffectTime += engine::Clock::Delta();
  if (HitEffectTime <= interval) return;
  HitEffectTime = 0;
  const Vector3 place = GetTransform().Position() + Vector3(0, 0.5f, 0);
  // The random delays keep the hits of one scatter from all appearing at the same moment.
  for (int hits = Random::Range(1, 3); hits > 0; --hits)
    RunTask(PlayHitGfx(hitEffectName, GetHitEffectRandomScale(), place, Random::Range(0.01f, 0.4f)));
}

void LC_BattleSkill_Scatter::OnHit(LC_BattleUnitBase* unit) {
  _showHit(*unit, FlightTime(*this, Distance(GetTransform().Position(), unit->GetTransform().Position())));
}

void LC_BattleSkill_1011001::_start() {
  GetTransform().SetPosition(m_StartPos);
  LC_BattleSkill_Scatter::_start();
}

void LC_BattleSkill_1013001::OnHit(LC_BattleUnitBase* unit) {
  // Noted on each hit, so a unit that is hit twice is in the list twice.
  mTargetList.emplace_back(unit);
  LC_BattleSkill_Scatter::OnHit(unit);
}

// As a plain function this is preferred to the header's template for skills without settings. A
// skill that gains a setting needs such an overload too.
void Describe(engine::Class<LC_BattleSkill_1003001>& type) {
  type.Base<LC_BattleSkill_Base>().Field<&LC_BattleSkill_1003001::m_kPathNumber>();
}

void Describe(engine::Class<LC_BattleSkill_1008001>& type) {
  using T = LC_BattleSkill_1008001;
  type.Base<LC_BattleSkill_FullScreen>()
      .Field<&T::m_kJumpPower>()
      .Field<&T::m_kNumJunms>()
      .Field<&T::m_kTargetHeightStart>()
      .Field<&T::m_kTargetHeightEnd>();
}
