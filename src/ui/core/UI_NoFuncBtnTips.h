#pragma once

#include "engine/scene/Behaviour.h"

// Lets a button say why it does nothing.
class UI_NoFuncBtnTips : public engine::Behaviour {
 private:
  friend void Describe(engine::Class<UI_NoFuncBtnTips>& type);

  void OnStarted() override;

  int32_t languageID = 11000383;
};
