#pragma once

#include "app/SM_State_Base.h"
#include "battle/classic/groups/LC_BattleGroup.h"
#include "battle/classic/states/SM_Machine_BattleGroup.h"

// A state of a battle group. Unless it says otherwise, it lasts until another is asked for.
class GroupState : public SM_State_Base {
 public:
  void StateStart(SM_Machine_Base&, double, float) final { _start(); }
  StateProcessResult StateProcess(SM_Machine_Base&, double, float, double) final { return _process(); }
  void StateEnd(SM_Machine_Base&, double, float) final { _end(); }

  engine::Ref<LC_BattleGroup> m_MyGroup;

 private:
  virtual void _start() {}
  virtual StateProcessResult _process() { return PROCESS_CANFINISH; }
  virtual void _end() {}
};
