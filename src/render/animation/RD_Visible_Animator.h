#pragma once

#include "engine/scene/Behaviour.h"

// Plays a model's animations by number.
class RD_Visible_Animator : public engine::Behaviour {
 public:
  enum class AnimationName {
    None = 0,
    Building_Idle = 60,
    Building_Work = 61,
    Hero_Head = 71,
    Hero_LeftHand = 72,
    Hero_RightHand = 73,
    Hero_Chest = 74,
    Hero_Stomach = 75
  };

  void Init() { m_eAnimation = AnimationName::None; }
  // One that plays already goes on, unless it is forced to start anew.
  void PlayAnimation(AnimationName eAnimation, bool bForce);
  AnimationName CurrentAnimation() const { return m_eAnimation; }

 private:
  friend void Describe(engine::Class<RD_Visible_Animator>& type);

  AnimationName m_eAnimation = AnimationName::None;
};
