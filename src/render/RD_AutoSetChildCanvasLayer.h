#pragma once

#include "engine/scene/Behaviour.h"

// Sorts the canvas on its object a little above its root canvas, once.
class RD_AutoSetChildCanvasLayer : public engine::Behaviour {
 private:
  void OnStarted() override;
};
void Describe(engine::Class<RD_AutoSetChildCanvasLayer>& type);
