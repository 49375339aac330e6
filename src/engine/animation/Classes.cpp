#include "engine/animation/Classes.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Gradient.h"
#include "engine/animation/TweenAnimation.h"

namespace engine {

void RegisterAnimationClasses() {
  RegisterEase();
  RegisterEnum<TweenSettings::Repeat>("Tween.Repeat", {{"Restart", 0}, {"BackAndForth", 1}, {"AddUp", 2}});
  Register<Curve::Key>("Curve.Key");
  Register<Curve>("Curve");
  Register<Gradient::ColorKey>("Gradient.ColorKey");
  Register<Gradient::AlphaKey>("Gradient.AlphaKey");
  Register<Gradient>("Gradient");
  Register<Tween>("Tween");
  Register<TweenAnimation>("TweenAnimation");
  Register<AnimationClip::Track>("AnimationClip.Track");
  Register<AnimationClip>("AnimationClip");
  Register<Animator>("Animator");
}

}  // namespace engine
