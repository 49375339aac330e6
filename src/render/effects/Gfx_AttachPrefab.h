#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Behaviour.h"

// Scatters pooled effects around its object, one after the other, each time it is enabled.
class Gfx_AttachPrefab : public engine::Behaviour {
  friend void Describe(engine::Class<Gfx_AttachPrefab>& type);

  void OnEnabled() override;
  void OnStep() override;
  void _emit();

  std::string m_kPrefabName;
  float m_fDelayTime = 0;  // before the first one
  int32_t m_nRepeatCount = 1;
  // The least and the most, in x and y: the seconds between two effects, and their scale.
  engine::Vector2 m_fRepeatRandomTime;
  engine::Vector2 m_StartRandomScale{1, 1};
  engine::Vector3 m_RandomRange;  // how far from the object they may lie, along each axis

  double m_fStartTime = 0;
  bool m_bActive = false;  // while it waits for the delay
};
