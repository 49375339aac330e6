#pragma once

#include "engine/animation/Animator.h"
#include "render/units/Rts_AnimationBase.h"

class RD_Visible_Animator;

// A figure with an animator, which plays by itself.
class Rts_Animator : public Rts_AnimationBase {
 public:
  void InitRtsData(int32_t unitID, SpriteColor color, SpriteAnimation anim, int32_t unit_angle, float scale,
                   float height, bool realTimeShadow) override;

  engine::Ref<RD_Visible_Animator> m_kAnimator;
};
void Describe(engine::Class<Rts_Animator>& type);

// Sets the speed of the animator beside it from a curve over seconds.
class Rts_AnimatorSpeedCurve : public engine::Behaviour {
 public:
  engine::Curve curve;

 private:
  void OnStarted() override { animator = Get<engine::Animator>(); }
  void OnStep() override;

  engine::Ref<engine::Animator> animator;
  float time = 0;
};
void Describe(engine::Class<Rts_AnimatorSpeedCurve>& type);
