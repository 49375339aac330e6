#pragma once

#include "engine/scene/Behaviour.h"

// On the model of a building: its animations, and the effects that show its state.
class RD_Building_Base : public engine::Behaviour {
 public:
  void Init();
  void UnInit();
  void SetColliderEnable(bool enable);
  void SetObstacleEnable(bool enable);
};
