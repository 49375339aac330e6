#pragma once

#include "engine/scene/Behaviour.h"

// Gives the aspect fitter on its object the proportions of the screen, once.
class RD_AutoRatioToScreen : public engine::Behaviour {
 public:
  bool DestroyAfterSet = true;

 private:
  void OnStarted() override;
};
void Describe(engine::Class<RD_AutoRatioToScreen>& type);
