#include "battle/classic/states/SM_Machine_BattleGroup.h"

#include "battle/classic/states/GroundStates.h"
#include "battle/classic/states/PlaneStates.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"

LC_BattleGroup& SM_Machine_BattleGroup::Host() const {
  return *m_Host;
}

void SM_Machine_BattleGroup::SetHost(LC_BattleGroup* host) {
  m_Host = host;
}

template <class State>
void SM_Machine_BattleGroup::_addState() {
  auto state = std::make_unique<State>();
  state->m_MyGroup = m_Host;
  state->Init();
  _addStateToMap(std::move(state));
}

void SM_Machine_BattleGroup::InitStateMachine() {
  SM_Machine_Base::InitStateMachine();
  m_eDefaultStateType = BattleGroup_State_Idle;
  _addState<GroupStateIdle>();
  _addState<GroupStateMove>();
  _addState<GroupStateBattle>();
}

void SM_Machine_BattleGroup::ReUse() {
  SM_Machine_Base::ReUse();
  m_eCurrentStateType = m_eNextStateType = BattleGroup_State_Idle;
}

// One for the present state begins that anew.
void SM_Machine_BattleGroup::_order(int32_t state) {
  if (state == CurrentStateType())
    FixCurrentState(state, engine::Clock::Now(), true);
  else
    SetNextState(state);
}

void SM_Machine_BattleGroup::SetMovePosition(const engine::Vector3& position) {
  static_cast<GroupStateMove*>(_findState(BattleGroup_State_Move))->targetPosition = position;
  _order(BattleGroup_State_Move);
}

GroupRoundState& SM_Machine_BattleGroup::_round() const {
  return *static_cast<GroupRoundState*>(_findState(BattleGroup_State_Battle));
}

void SM_Machine_BattleGroup::Attack(LC_BattleGroup* group, int32_t damage) {
  _round().SetTarget(m_Host, group, damage);
  _order(_round().m_iStateType);
}

bool SM_Machine_BattleGroup::IsAttackFinish() const {
  return _round().IsAttackFinish();
}

void SM_Machine_BattleGroup::CancelRound() {
  _round().Cancel();
}

// ---- Planes

void SM_Machine_BattleGroup_Plane::InitStateMachine() {
  SM_Machine_BattleGroup::InitStateMachine();
  m_eDefaultStateType = BattleGroup_State_Plane_Idle;
  _addState<GroupStatePlane_Fly>();
  _addState<GroupStatePlane_Battle>();
  _addState<GroupStatePlane_Idle>();
}

void SM_Machine_BattleGroup_Plane::ReUse() {
  SM_Machine_Base::ReUse();
  m_eCurrentStateType = m_eNextStateType = BattleGroup_State_Plane_Idle;
}

void SM_Machine_BattleGroup_Plane::SetMovePosition(const engine::Vector3& position) {
  static_cast<GroupStatePlane_Fly*>(_findState(BattleGroup_State_Plane_Fly))->targetPosition = position;
  _order(BattleGroup_State_Plane_Fly);
}

GroupRoundState& SM_Machine_BattleGroup_Plane::_round() const {
  return *static_cast<GroupRoundState*>(_findState(BattleGroup_State_Plane_Battle));
}

void SM_Machine_BattleGroup_Plane::Pause(bool paused) {
  static_cast<GroupStatePlane_Battle&>(_round()).Pause(paused);
}

void Describe(engine::Class<SM_Machine_BattleGroup>& type) {
  type.Base<SM_Machine_Base>();
}

void Describe(engine::Class<SM_Machine_BattleGroup_Plane>& type) {
  type.Base<SM_Machine_BattleGroup>();
}
