#pragma once

#include "engine/scene/Behaviour.h"

// Enlarges a button while it is pressed, in real time. Whatever else changes its scale meanwhile goes on, and
// the button comes back to that.
class UI_PressEffect : public engine::Behaviour {
 public:
  void Press(float fFactor);
  void Release() { m_bPressed = false; }

 private:
  void OnLateStep() override;
  void OnDisabled() override;

  bool m_bPressed = false;
  float m_fFactor = 1;
  float m_fGrown = 0;  // 0 to 1
  engine::Vector3 m_kOwnScale, m_kShownScale;
};
void Describe(engine::Class<UI_PressEffect>& type);
