#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Behaviour.h"
#include "render/ILOD.h"

// A decoration of the world map. While it is far from the view it is moved out of the way.
class LC_WorldDeco : public engine::Behaviour, public ILOD {
 public:
  void SetEnableWithDistance(bool enable) override;

 private:
  void OnStarted() override;

  bool m_bInit = false;
  bool m_bEnable = true;
  engine::Vector3 m_kOldPos;
};
void Describe(engine::Class<LC_WorldDeco>& type);
