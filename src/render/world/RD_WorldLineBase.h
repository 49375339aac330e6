#pragma once

#include "engine/scene/Behaviour.h"

// The line of a march on the world map.
class RD_WorldLineBase : public engine::Behaviour {
 public:
  engine::Ref<engine::Transform> m_kTip;  // moves with the troops

 private:
  friend void Describe(engine::Class<RD_WorldLineBase>& type);
};
