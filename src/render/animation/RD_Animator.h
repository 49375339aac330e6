#pragma once

#include "engine/animation/Animator.h"

// Lets a model on show do something at random every few seconds.
class RD_Animator : public engine::Behaviour {
 private:
  friend void Describe(engine::Class<RD_Animator>& type);

  void OnStarted() override;
  void OnStep() override;

  engine::Ref<engine::Animator> m_kAnimator;  // that of its own object, unless given
  double m_fLastActionTime = 0;
};
