#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Behaviour.h"
#include "render/ILOD.h"

// A decoration of the world map. While it is far from the view it is moved out of the way.
class LC_WorldDeco : public engine::Behaviour, public ILOD {
 public:
  void SetEnableWithDistance(bool enable) override;

  int32_t Width = 1, Height = 1;  // in tiles
  bool IsObstacle = false;

 private:
  void OnStarted() override;
  void OnDisabled() override { _reset(); }
  void _reset();

  bool m_bInit = false;
  bool m_bEnable = false;
  engine::Vector3 m_kOldPos;
};
void Describe(engine::Class<LC_WorldDeco>& type);
