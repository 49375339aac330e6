#pragma once

#include "app/SM_Machine_Base.h"

// How far the player is: launching, logging in, watching the opening or playing.
class SM_Machine_GameApp : public SM_Machine_Base {
 public:
  void InitStateMachine() override;

 private:
  friend void Describe(engine::Class<SM_Machine_GameApp>& type);
};
