#pragma once

#include "engine/scene/Behaviour.h"

// The line of a march on the world map.
class RD_WorldLineBase : public engine::Behaviour {
 public:
  // A fight at a tile is shown; it takes the place of what stands there.
  virtual void OnZireraBegin(int32_t /*iTileID*/) {}
  virtual void OnZireraEnd(int32_t /*iTileID*/) {}

  uint64_t GetTargetActionID() const { return m_lGlobalActionID; }

  engine::Ref<engine::Transform> m_kTip;  // moves with the troops
  uint64_t m_lGlobalActionID = 0;

 private:
  friend void Describe(engine::Class<RD_WorldLineBase>& type);
};
