#include "engine/animation/Classes.h"

#include "engine/animation/AnimationClip.h"
#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Curve.h"
#include "engine/animation/Gradient.h"
#include "engine/animation/Tween.h"
#include "engine/animation/TweenAnimation.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"

namespace engine {

void RegisterAnimationClasses() {
  Register<Curve::Key>();
  Register<Curve>();
  Register<Gradient::ColorKey>();
  Register<Gradient::AlphaKey>();
  Register<Gradient>();
  Register<Tween>();
  Register<Tweens>();
  Register<TweenAnimation>();
  Register<AnimationClip::Track>();
  Register<AnimationClip::Event>();
  Register<AnimationClip>();
  Register<Animator::Transition>();
  Register<Animator>();
  Register<ClipPlayer>();
}

}  // namespace engine
