/*
 * Steps a set of states along a clock that the caller supplies. A step runs the process hook of
 * the present state, ends that state if its answer permits, then looks up the next one and starts
 * it. Requests wait in m_eNextStateType until then. The states belong to m_kStateMap and
 * m_kCurrentState only points into it, so states and default have to be in place before
 * StartMachine.
 */
#include "app/SM_Machine_Base.h"

#include <algorithm>

#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

using engine::Concat;
using engine::Log;

void SM_Machine_Base::InitStateMachine() {
  // This destroys the states without calling StateEnd. m_kCurrentState dangles until ReUse sets it
  // to null, so the two belong together.
  m_kStateMap.clear();
  m_eDefaultStateType = SM_Define::StateType_NONE;
  ReUse();
}

void SM_Machine_Base::ReUse() {
  m_kfRunTimeParameters.clear();
  m_fLastUpdateTime = m_fCurrentStateStartTime = m_fCurrentStateProcessTime = 0;
  m_fCurrentStateUpdateSpeed = 1;
  m_eCurrentStateType = m_eNextStateType = SM_Define::StateType_NONE;
  m_kCurrentState = nullptr;
}

void SM_Machine_Base::StartMachine(double fCurrentTime) {
  if (!_start(m_eDefaultStateType, fCurrentTime))
    Log::Error(Concat("未找到默认状态元", m_eDefaultStateType, "，无法启动状态机"));
}

void SM_Machine_Base::StartMachine(int32_t eStateType, double fCurrentTime) {
  if (!_start(eStateType, fCurrentTime)) Log::Error(Concat("未找到状态元", eStateType, "，无法启动状态机"));
}

bool SM_Machine_Base::_start(int32_t eStateType, double fCurrentTime) {
  // The type is kept even if no such state is found. m_kCurrentState is then null, and the next
  // UpdateMachine goes straight to choosing a state.
  m_eCurrentStateType = eStateType;
  m_kCurrentState = _findState(eStateType);
  if (!m_kCurrentState) return false;
  m_fLastUpdateTime = fCurrentTime;
  _startState(fCurrentTime);
  return true;
}

void SM_Machine_Base::UpdateMachine(double fCurrentTime) {
  const float fDeltaTime = _advance(fCurrentTime);
  // The speed scales only the process time: a step of 0.5 s at speed 2 adds 1.0 here, while the
  // hook still gets 0.5 as fDeltaTime.
  m_fCurrentStateProcessTime += fDeltaTime * m_fCurrentStateUpdateSpeed;
  if (m_kCurrentState) {
    _prepareStateRuntimeData(*m_kCurrentState);
    const auto eResult =
        m_kCurrentState->StateProcess(*this, fCurrentTime, fDeltaTime, m_fCurrentStateProcessTime);
    // Read after StateProcess, so a request made inside that hook already counts in this step.
    const bool bWanted =
        m_eNextStateType != SM_Define::StateType_NONE && m_eNextStateType != m_eCurrentStateType;
    if (eResult == SM_State_Base::PROCESS_HOLD) return;
    if (eResult == SM_State_Base::PROCESS_CANFINISH && !bWanted) return;
    _endState(fCurrentTime, fDeltaTime);
  }

  // A state that finishes with no request pending hands over to the default state.
  if (m_eNextStateType == SM_Define::StateType_NONE) m_eNextStateType = m_eDefaultStateType;
  const int32_t eTarget = m_eNextStateType;
  m_kCurrentState = _findState(eTarget);
  // The old state has already ended. With the pointer null, later steps skip the hooks and don't
  // end it twice.
  if (!m_kCurrentState) {  // the request stays, so the next step tries again
    Log::Error(Concat("未找到状态元", eTarget, "，无法切换状态机"));
    return;
  }
  // Cleared before _startState, because a StateStart hook may itself ask for the next state;
  // clearing afterwards would lose that request.
  m_eNextStateType = SM_Define::StateType_NONE;
  m_eCurrentStateType = eTarget;
  _startState(fCurrentTime);
}

void SM_Machine_Base::EndMachine(double fCurrentTime) {
  if (m_kCurrentState) _endState(fCurrentTime, _since(fCurrentTime));
}

void SM_Machine_Base::SetNextState(int32_t eStateType) {
  if (eStateType != m_eCurrentStateType) m_eNextStateType = eStateType;
}

void SM_Machine_Base::FixCurrentState(int32_t eStateType, double fCurrentTime, bool bForce) {
  // With bForce the present state is ended and started afresh.
  if (eStateType == m_eCurrentStateType && !bForce) return;
  const float fDeltaTime = _advance(fCurrentTime);
  if (m_kCurrentState) _endState(fCurrentTime, fDeltaTime);
  m_eCurrentStateType = eStateType == SM_Define::StateType_NONE ? m_eDefaultStateType : eStateType;
  m_eNextStateType = SM_Define::StateType_NONE;
  m_kCurrentState = _findState(m_eCurrentStateType);
  if (m_kCurrentState)
    _startState(fCurrentTime);
  else
    Log::Error(Concat("未找到状态元", m_eCurrentStateType, "，无法切换状态机"));
}

float SM_Machine_Base::GetRunTimeParameter(const std::string& kName) const {
  const auto found = m_kfRunTimeParameters.find(kName);
  return found == m_kfRunTimeParameters.end() ? 0 : found->second;
}

void SM_Machine_Base::_addStateToMap(std::unique_ptr<SM_State_Base> kState) {
  const int32_t eType = kState->m_iStateType;
  // With a duplicate type, try_emplace leaves kState unmoved, and the newcomer is destroyed on
  // return.
  if (!m_kStateMap.try_emplace(eType, std::move(kState)).second)
    Log::Error(Concat("Duplicat State Find ", eType));
}

SM_State_Base* SM_Machine_Base::_findState(int32_t eStateType) const {
  const auto found = m_kStateMap.find(eStateType);
  return found == m_kStateMap.end() ? nullptr : found->second.get();
}

float SM_Machine_Base::_since(double fCurrentTime) const {
  // A clock that runs backwards gives 0: last step at 10.0, now 9.5. _advance still takes 9.5 as
  // its new base.
  return static_cast<float>(std::max(0.0, fCurrentTime - m_fLastUpdateTime));
}

float SM_Machine_Base::_advance(double fCurrentTime) {
  const float fDeltaTime = _since(fCurrentTime);
  m_fLastUpdateTime = fCurrentTime;
  return fDeltaTime;
}

void SM_Machine_Base::_startState(double fCurrentTime) {
  // Reset before _prepareStateRuntimeData, so that a derived machine can set another speed there
  // and have it last.
  m_fCurrentStateStartTime = fCurrentTime;
  m_fCurrentStateProcessTime = 0;
  m_fCurrentStateUpdateSpeed = 1;
  _prepareStateRuntimeData(*m_kCurrentState);
  m_kCurrentState->StateStart(*this, fCurrentTime, 0);
}

void SM_Machine_Base::_endState(double fCurrentTime, float fDeltaTime) {
  _prepareStateRuntimeData(*m_kCurrentState);
  m_kCurrentState->StateEnd(*this, fCurrentTime, fDeltaTime);
}

void Describe(engine::Class<SM_Machine_Base>& type) {
  type.Base<engine::Behaviour>();
}
