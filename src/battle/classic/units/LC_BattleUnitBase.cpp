#include "battle/classic/units/LC_BattleUnitBase.h"

#include "battle/classic/groups/LC_BattleGroup.h"
#include "battle/classic/rules/LC_BattleHelper.h"
#include "battle/classic/units/BattleAgent.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"
#include "render/units/LC_Unit_EffectNode.h"
#include "render/units/Rts_MeshAnim.h"
#include "util/UT_Math.h"

using engine::Ref;
using engine::Transform;
using engine::Vector3;

namespace {

// Only the part after the last "_" tells: "soldier_idle" holds "die", too.
bool IsClipOf(std::string_view clip, std::string_view animation) {
  return clip.substr(clip.rfind('_') + 1).find(animation) != clip.npos;
}

Transform* AimOn(const LC_BattleUnitBase& target) {
  const Ref<LC_Unit_EffectNode> nodes = target.Get<LC_Unit_EffectNode>();
  return nodes && nodes->chestNode ? nodes->chestNode.Get() : &target.GetTransform();
}

}  // namespace

void LC_BattleUnitBase::Init(int32_t uid, int32_t unitID, int32_t unitNum, LC_BattleGroup* group) {
  UID = uid;
  UnitID = unitID;
  UnitNum = unitNum;
  m_Group = group;
  dead = false;
  m_Anim = Get<Rts_MeshAnim>();
  m_Agent = Get<BattleAgent>();
  PlayIdleAnimation(false);
}

Ref<LC_BattleGroup> LC_BattleUnitBase::Group() const {
  return m_Group;
}

SpriteColor LC_BattleUnitBase::UnitColor() const {
  return m_Group->UnitColor;
}

void LC_BattleUnitBase::OnStep() {
  if (Target() && InFireRange() && m_IsMoving) Stop();
}

// ---- The target

LC_BattleUnitBase* LC_BattleUnitBase::Target() {
  if (m_Target && !m_Target->Owner()->ActiveSelf()) m_Target = nullptr;
  return m_Target;
}

void LC_BattleUnitBase::SetTarget(LC_BattleUnitBase* target) {
  if (m_Target != target) m_InFireRange = false;
  m_Target = target;
}

float LC_BattleUnitBase::DistanceWithTarget() {
  if (!Target()) return 0;
  const float distance =
      UT_Math::ComputeLineLengthXY(GetTransform().Position(), m_Target->GetTransform().Position());
  if (distance < m_Group->FireDistance) m_InFireRange = true;
  return distance;
}

bool LC_BattleUnitBase::InFireRange() {
  if (!m_InFireRange) m_InFireRange = PanelInFireRange();
  return m_InFireRange;
}

bool LC_BattleUnitBase::PanelInFireRange() {
  return DistanceWithTarget() <= m_Group->FireDistance;
}

// ---- Moving

void LC_BattleUnitBase::MoveTo(const Vector3& destination) {
  if (dead) return;
  m_IsMoving = true;
  if (m_Agent) m_Agent->MoveTo(destination);
  PlayRunAnimation(false);
}

void LC_BattleUnitBase::Stop() {
  m_IsMoving = false;
  if (m_Agent) m_Agent->Stop();
  PlayIdleAnimation(false);
}

void LC_BattleUnitBase::PlayIdleAnimation(bool force) {
  _loop(SpriteAnimation::idle, force);
}

void LC_BattleUnitBase::PlayRunAnimation(bool force) {
  _loop(SpriteAnimation::run, force);
}

void LC_BattleUnitBase::_loop(SpriteAnimation animation, bool force) {
  if (dead || !m_Anim) return;
  if (force)
    m_Anim->PlayForce(0, animation, WrapMode::Loop);
  else
    m_Anim->Play(0, animation, WrapMode::Loop);
}

// ---- Firing

void LC_BattleUnitBase::ForceDoSkill(int32_t /*index*/, Transform* aim, const Vector3& /*location*/,
                                     const Action& action, Completion complete) {
  if (!m_Anim) m_Anim = Get<Rts_MeshAnim>();
  if (dead || !m_Anim) return action();
  m_Anim->m_kTargetTrans = aim;
  const Vector3 way = aim->Position() - GetTransform().Position();
  GetTransform().SetForward({way.x, 0, way.z});
  if (!complete)
    complete = {this, [this](const std::string& clip) {
                  if (IsClipOf(clip, "attack"))
                    _loop(m_IsMoving ? SpriteAnimation::run : SpriteAnimation::idle, true);
                }};
  m_Anim->PlayForceWithCompleteAction(0, SpriteAnimation::attack, WrapMode::Once, action,
                                      std::move(complete));
}

void LC_BattleUnitBase::ForceAttack(LC_BattleUnitBase* target, const Action& action) {
  if (dead || !target) return action();
  ForceDoSkill(0, AimOn(*target), target->GetTransform().Forward(), action, {});
}

bool LC_BattleUnitBase::Attack(LC_BattleUnitBase* target, Action action, Completion complete) {
  if (_sinceLastFire() < m_Group->FireCDTime || !target || target->IsDead()) return false;
  LastFireTime = engine::Clock::Now();
  const auto fire = [this, target = Ref(target), action, complete] {
    if (!target) return action();
    ForceDoSkill(0, AimOn(*target), target->GetTransform().Forward(), action, complete);
  };
  LC_BattleHelper::DelayFunc({this, fire}, engine::Random::Range(0.0f, m_Group->FireCDTime / 2));
  return true;
}

bool LC_BattleUnitBase::IsCanAttack() {
  return _sinceLastFire() >= m_Group->FireCDTime && !dead && HasLivingTarget();
}

bool LC_BattleUnitBase::IsForceAttack() {
  if (LastFireTime == 0 || dead || !HasLivingTarget()) return false;
  return _sinceLastFire() >= 2 * m_Group->FireCDTime || InFireRange();
}

float LC_BattleUnitBase::_sinceLastFire() const {
  return static_cast<float>(engine::Clock::Now() - LastFireTime);
}

// ---- Death

void LC_BattleUnitBase::Dead() {
  if (std::exchange(dead, true)) return;
  m_IsMoving = false;
  if (m_Agent) m_Agent->Withdraw();
  if (m_Group) m_Group->PutDyingList(this);
  if (!m_Anim) m_Anim = Get<Rts_MeshAnim>();
  m_Anim->PlayForceWithCompleteAction(0, SpriteAnimation::die, WrapMode::Once, {},
                                      {this, [this](const std::string& clip) {
                                         if (IsClipOf(clip, "die")) RunTask(_remove());
                                       }});
}

engine::Task LC_BattleUnitBase::_remove() {
  co_await engine::EndOfFrame();
  Owner()->SetActive(false);
  DoAllEffect();
}

void LC_BattleUnitBase::ReUse() {
  dead = false;
  EndTasks();
  if (m_Agent) m_Agent->SetAgentRadius(m_Group->MatrixDistance);
  PlayIdleAnimation(true);
  DoAllEffect();
}

void LC_BattleUnitBase::DoAllEffect() {
  for (const Action& action : std::exchange(m_kHitEffect, {})) action();
}

void Describe(engine::Class<LC_BattleUnitBase>& type) {
  type.Base<engine::Behaviour>();
}
