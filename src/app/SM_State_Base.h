#pragma once

#include <cstdint>

class SM_Machine_Base;

// One of the states of a machine. Times are in seconds; the process time is what has gone by in this state.
class SM_State_Base {
 public:
  enum StateProcessResult {
    PROCESS_HOLD = 0,       // it goes on, whatever was asked for
    PROCESS_CANFINISH = 1,  // it ends once another state is asked for
    PROCESS_FINISH = 2      // it ends now
  };
  virtual ~SM_State_Base() = default;

  virtual void Init() {}  // says its type
  virtual void StateStart(SM_Machine_Base& /*kMachine*/, double /*fCurrentTime*/, float /*fDeltaTime*/) {}
  virtual StateProcessResult StateProcess(SM_Machine_Base& /*kMachine*/, double /*fCurrentTime*/,
                                          float /*fDeltaTime*/, double /*fProcessTime*/) {
    return PROCESS_FINISH;
  }
  virtual void StateEnd(SM_Machine_Base& /*kMachine*/, double /*fCurrentTime*/, float /*fDeltaTime*/) {}

  int32_t m_iStateType = 0;
};
