#include "engine/animation/Classes.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Gradient.h"
#include "engine/animation/TweenAnimation.h"
#include "engine/animation/Tweens.h"
#include "engine/ui/Graphic.h"

namespace engine {

static void Describe(Class<Tweens>& type) {
  type.Static<&Tweens::Move>("Move")
      .Static<&Tweens::MoveLocal>("MoveLocal")
      .Static<&Tweens::MoveAnchored>("MoveAnchored")
      .Static<[](Transform* transform, const Vector3& degrees, float seconds) -> Tween* {
        return &Tweens::TurnLocal(transform, degrees, seconds);
      }>("TurnLocal")
      .Static<&Tweens::Scale>("Scale")
      .Static<[](Graphic* graphic, float alpha, float seconds) -> Tween* {
        return &Tweens::Fade(graphic, alpha, seconds);
      }>("Fade")
      .Static<[](Graphic* graphic, const Color& color, float seconds) -> Tween* {
        return &Tweens::Recolor(graphic, color, seconds);
      }>("Recolor")
      .Static<&Tweens::Call>("Call")
      .Static<[](Object* target, std::optional<bool> asCompleted) {
        Tweens::Kill(target, asCompleted.value_or(false));
      }>("Kill");
}

void RegisterAnimationClasses() {
  RegisterEase();
  RegisterEnum<TweenSettings::Repeat>("Tween.Repeat", {{"Restart", 0}, {"BackAndForth", 1}, {"AddUp", 2}});
  Register<Curve::Key>("Curve.Key");
  Register<Curve>("Curve");
  Register<Gradient::ColorKey>("Gradient.ColorKey");
  Register<Gradient::AlphaKey>("Gradient.AlphaKey");
  Register<Gradient>("Gradient");
  Register<Tween>("Tween");
  Register<Tweens>("Tweens");
  Register<TweenAnimation>("TweenAnimation");
  Register<AnimationClip::Track>("AnimationClip.Track");
  Register<AnimationClip>("AnimationClip");
  Register<Animator>("Animator");
}

}  // namespace engine
