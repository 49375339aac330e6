#pragma once

#include "ui/core/UI_Base.h"

// The frame of the screen on which a battle is played back.
class UI_System_BattlePlayBack : public UI_Base {
 private:
  friend void Describe(engine::Class<UI_System_BattlePlayBack>& type);
};
