#include "engine/animation/Classes.h"

#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Gradient.h"
#include "engine/animation/TweenAnimation.h"
#include "engine/animation/Tweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace engine {

// For scripts, which choose Way::AsGiven with a flag.
template <auto Start>
static Tween* Turn(Transform* transform, const Vector3& degrees, float seconds, std::optional<bool> asGiven) {
  return &Start(transform, degrees, seconds,
                asGiven.value_or(false) ? Tweens::Way::AsGiven : Tweens::Way::Short);
}

static void Describe(Class<Tweens>& type) {
  type.Static<&Tweens::Move>("Move")
      .Static<&Tweens::MoveLocal>("MoveLocal")
      .Static<&Tweens::MoveAnchored>("MoveAnchored")
      .Static<Turn<&Tweens::Turn>>("Turn")
      .Static<Turn<&Tweens::TurnLocal>>("TurnLocal")
      .Static<&Tweens::Scale>("Scale")
      .Static<[](Transform* transform, float seconds, const Vector3& strength, std::optional<int> vibrations,
                 std::optional<float> randomness, std::optional<bool> fadeOut) -> Tween* {
        return &Tweens::ShakeScale(transform, seconds, strength, vibrations.value_or(10),
                                   randomness.value_or(90), fadeOut.value_or(true));
      }>("ShakeScale")
      .Static<[](Graphic* graphic, float alpha, float seconds) -> Tween* {
        return &Tweens::Fade(graphic, alpha, seconds);
      }>("Fade")
      .Static<[](CanvasGroup* group, float alpha, float seconds) -> Tween* {
        return &Tweens::Fade(group, alpha, seconds);
      }>("Fade")
      .Static<[](Graphic* graphic, const Color& color, float seconds) -> Tween* {
        return &Tweens::Recolor(graphic, color, seconds);
      }>("Recolor")
      .Static<[](float from, float to, float seconds, Callback<void(float)> set) -> Tween* {
        return &Tweens::Number(from, to, seconds, std::move(set));
      }>("Number")
      .Static<&Tweens::Call>("Call")
      .Static<&Tweens::Rewind>("Rewind")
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
  Register<AnimationClip::Event>("AnimationClip.Event");
  Register<AnimationClip>("AnimationClip");
  Register<Animator::Transition>("Animator.Transition");
  Register<Animator>("Animator");
  Register<ClipPlayer>("ClipPlayer");
}

}  // namespace engine
