#pragma once

#include <map>
#include <memory>
#include <string>

#include "app/SM_Define.h"
#include "app/SM_State_Base.h"
#include "engine/scene/Behaviour.h"

// Runs one of its states at a time. Whoever owns it steps it; a change that was asked for happens in the next
// step in which the present state allows it.
class SM_Machine_Base : public engine::Behaviour {
 public:
  // Forgets all states. A derived machine then adds its own and says which is the default.
  virtual void InitStateMachine();
  // Back to no state.
  virtual void ReUse();
  virtual void StartMachine(double fCurrentTime);  // in the default state
  virtual void StartMachine(int32_t eStateType, double fCurrentTime);
  virtual void UpdateMachine(double fCurrentTime);
  virtual void EndMachine(double fCurrentTime);

  // The last one asked for wins.
  void SetNextState(int32_t eStateType);
  // Changes at once.
  void FixCurrentState(int32_t eStateType, double fCurrentTime, bool bForce);
  int32_t CurrentStateType() const { return m_eCurrentStateType; }
  double GetCurrentStateProcessTime() const { return m_fCurrentStateProcessTime; }

  // Numbers that the states share; 0 for one that nobody has set.
  void SetRunTimeParameter(const std::string& kName, float fValue) { m_kfRunTimeParameters[kName] = fValue; }
  float GetRunTimeParameter(const std::string& kName) const;

 protected:
  // Called before any hook of a state.
  virtual void _prepareStateRuntimeData(SM_State_Base& /*kState*/) {}

  // The first one of a type counts.
  void _addStateToMap(std::unique_ptr<SM_State_Base> kState);
  SM_State_Base* _findState(int32_t eStateType) const;

  int32_t m_eCurrentStateType = 0;
  SM_State_Base* m_kCurrentState = nullptr;
  int32_t m_eNextStateType = 0;
  int32_t m_eDefaultStateType = 0;
  float m_fCurrentStateUpdateSpeed = 1;

 private:
  friend void Describe(engine::Class<SM_Machine_Base>& type);

  bool _start(int32_t eStateType, double fCurrentTime);
  float _since(double fCurrentTime) const;  // the last step
  float _advance(double fCurrentTime);
  void _startState(double fCurrentTime);
  void _endState(double fCurrentTime, float fDeltaTime);

  double m_fLastUpdateTime = 0;
  double m_fCurrentStateStartTime = 0;
  double m_fCurrentStateProcessTime = 0;
  std::map<int32_t, std::unique_ptr<SM_State_Base>> m_kStateMap;
  std::map<std::string, float> m_kfRunTimeParameters;
};
