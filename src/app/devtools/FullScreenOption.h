#pragma once

#include "engine/scene/Behaviour.h"

// F5 changes between the whole screen and a window.
class FullScreenOption : public engine::Behaviour {
 private:
  friend void Describe(engine::Class<FullScreenOption>& type);

  void OnStep() override;
};
