#pragma once

#include "render/animation/RD_Visible_Animator.h"

// A hero, a commander or a troop as screens show it; its animator stands on the object or below it.
class RD_ModelBase : public engine::Behaviour {
 public:
  using AnimationName = RD_Visible_Animator::AnimationName;
  // Which part of the model was touched.
  enum class ResponseAnimationType {
    RAT_NONE = 0,
    RAT_HEAD = 1,
    RAT_CHEST = 2,
    RAT_LEFT_FOREARM = 3,
    RAT_RIGHT_FOREARM = 4,
    RAT_TUMMY = 5
  };

  AnimationName GetResponseAnimationName(ResponseAnimationType eType) const;
  // 1 or more once the animation has run to its end, 0 without one.
  float GetAnimationPhase() const;
  void PlayAnimation(AnimationName eType, bool bForce);

 private:
  friend void Describe(engine::Class<RD_ModelBase>& type);
};
