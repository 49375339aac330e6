#include "battle/classic/states/PlaneStates.h"

#include "battle/classic/rules/RandomInDisc.h"
#include "battle/classic/scenes/ClassicBattleScene.h"
#include "engine/animation/Tweens.h"
#include "util/UT_Math.h"

using engine::Tweens;
using engine::Vector3;

namespace {

Vector3 RandomOffset(float radius) {
  const engine::Vector2 point = RandomInDisc(radius);
  return {point.x, 0, point.y};
}

float FlightTime(const LC_BattleGroup& group, float distance) {
  return group.Speed > 0 ? distance / group.Speed : 0;
}

void RunTowards(const LC_BattleGroup& group, const Vector3& direction) {
  for (const auto& model : group.mModelList) {
    model->PlayRunAnimation(false);
    model->GetTransform().SetForward(direction);
  }
}

void FlyTo(const LC_BattleGroup& group, const Vector3& point) {
  engine::Transform& pose = group.GetTransform();
  const Vector3 way = point - pose.Position(), level(way.x, 0, way.z);
  Tweens::Kill(&pose);
  Tweens::Move(&pose, point, FlightTime(group, level.Length()));
  RunTowards(group, level);
}

}  // namespace

void GroupStatePlane_Idle::MoveGroup(LC_BattleGroup* kGroup) {
  if (!kGroup) return;
  const Vector3 drift = RandomOffset(5);
  kTargetPos = kGroup->GetTransform().Position() + drift;
  Tweens::Move(&kGroup->GetTransform(), kTargetPos, FlightTime(*kGroup, drift.Length()));
  for (const auto& model : kGroup->mModelList) model->PlayRunAnimation(false);
}

void GroupStatePlane_Fly::_start() {
  FlyTo(*m_MyGroup, targetPosition);
}

SM_State_Base::StateProcessResult GroupStatePlane_Fly::_process() {
  const bool hasArrived = Distance(m_MyGroup->GetTransform().Position(), targetPosition) < 1e-4f;
  return hasArrived ? PROCESS_FINISH : PROCESS_CANFINISH;
}

// ---- The battle

void GroupStatePlane_Battle::_chooseShooters() {
  const engine::Ref<ClassicBattleScene> battle = ClassicBattleScene::Loaded();
  _divideDamage(battle ? battle->FirePercentage : 0);
}

void GroupStatePlane_Battle::_start() {
  if (!m_TargetGroup) return;
  for (const auto& model : m_MyGroup->mModelList) model->SetTarget(m_TargetGroup->RandomTarget());
  MoveGroupTo();
}

SM_State_Base::StateProcessResult GroupStatePlane_Battle::_process() {
  if (_isTooFar()) {
    if (Tweens::Of(&m_MyGroup->GetTransform()).empty()) MoveGroupTo();
    return _result();
  }
  _updateMove();
  _settleBeaten();
  for (const auto& model : LC_BattleGroup::Models(m_MyGroup->mModelList))
    if (m_TargetGroup) _shoot(*model);
  return m_TargetGroup ? _result() : PROCESS_CANFINISH;
}

void GroupStatePlane_Battle::_end() {
  GroupRoundState::_end();
  Tweens::Kill(&m_MyGroup->GetTransform());
  m_LastTargetPos.reset();
}

void GroupStatePlane_Battle::Cancel() {
  GroupRoundState::Cancel();
  _end();
}

void GroupStatePlane_Battle::Pause(bool paused) {
  if (paused)
    Tweens::Pause(&m_MyGroup->GetTransform());
  else
    Tweens::Play(&m_MyGroup->GetTransform());
}

// A loop that has begun is flown to its end.
bool GroupStatePlane_Battle::_isTooFar() const {
  if (m_LastTargetPos || !m_TargetGroup || m_MyGroup->mModelList.empty()) return false;
  const LC_BattleUnitBase* target = m_TargetGroup->RandomTarget();
  return target && UT_Math::ComputeLineLengthXY(m_MyGroup->GetTransform().Position(),
                                                target->GetTransform().Position()) > m_MyGroup->FireDistance;
}

void GroupStatePlane_Battle::MoveGroupTo() {
  const LC_BattleUnitBase* target = m_TargetGroup->RandomTarget();
  if (!target) return;
  Vector3 above = target->GetTransform().Position();
  above.y = m_MyGroup->GetTransform().Position().y;
  FlyTo(*m_MyGroup, above);
}

// Begins a loop through two random points around the target, and back.
void GroupStatePlane_Battle::_updateMove() {
  if (!m_TargetGroup || m_MyGroup->mModelList.empty() || m_LastTargetPos) return;
  engine::Transform& pose = m_MyGroup->GetTransform();
  Tweens::Kill(&pose);
  const Vector3 start = pose.Position();
  const LC_BattleUnitBase* target = m_TargetGroup->RandomTarget();
  Vector3 center = target ? target->GetTransform().Position() : start;
  center.y = start.y;
  const std::vector<Vector3> waypoints = {center + RandomOffset(m_MyGroup->FireDistance),
                                          center + RandomOffset(m_MyGroup->FireDistance), start};
  const float length =
      Distance(start, waypoints[0]) + Distance(waypoints[0], waypoints[1]) + Distance(waypoints[1], start);

  const auto turn = [this, waypoints](int reached) {
    if (reached + 1 < std::ssize(waypoints)) _headFor(waypoints[reached + 1]);
  };
  SM_Machine_BattleGroup* machine = m_MyGroup->mStateMachine;
  Tweens::Follow(&pose, waypoints, FlightTime(*m_MyGroup, length), {machine, turn})
      .SetEase(engine::Ease::Linear)
      .OnCompleted({machine, [this] { m_LastTargetPos.reset(); }});
  _headFor(waypoints[0]);
}

void GroupStatePlane_Battle::_headFor(const Vector3& waypoint) {
  m_LastTargetPos = waypoint;
  RunTowards(*m_MyGroup, waypoint - m_MyGroup->GetTransform().Position());
}

void GroupStatePlane_Battle::_shoot(LC_BattleUnitBase& model) {
  _retarget(model);
  if (model.IsDead()) return _dealAtOnce(model.Target(), _share());
  if (!model.PanelInFireRange() || !model.IsCanAttack()) return;
  const auto flyOn = [this, &model](const std::string& /*clip*/) {
    model.PlayRunAnimation(false);
    if (m_LastTargetPos)
      model.GetTransform().SetForward(*m_LastTargetPos - m_MyGroup->GetTransform().Position());
  };
  _attack(model, {m_MyGroup->mStateMachine, flyOn});
}
