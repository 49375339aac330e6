#include "engine/animation/TweenAnimation.h"

#include "engine/animation/ObjectProperty.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void TweenAnimation::OnCreated() {
  if (autoPlay) Play();
}

void TweenAnimation::Rebuild() {
  Kill();
  const auto found = ObjectProperty::Find(*Owner(), property);
  if (!found) return;
  Tween& tween = Tweens::Start(
      found->Target(), [this, found] { return start_.emplace(found->Read()); },
      [found](const Vector4& numbers) { found->Write(numbers); }, NumbersOf(to), duration);
  tween.Set(*this).SetAutoKill(false).OnCompleted({this, [this] { Completed.Raise(); }});
  tween.Pause();
  if (from) tween.From();
  tween_ = &tween;
}

Tween* TweenAnimation::Running() {
  if (!tween_) Rebuild();
  return tween_;
}

void TweenAnimation::Play() {
  if (Tween* tween = Running()) tween->Play();
}

void TweenAnimation::PlayBackwards() {
  if (Tween* tween = Running()) tween->PlayBackwards();
}

void TweenAnimation::Pause() {
  if (tween_) tween_->Pause();
}

void TweenAnimation::Restart() {
  // After Tweens::KillAll the new tween must start from the same value as the killed one.
  if (!tween_ && start_)
    if (const auto found = ObjectProperty::Find(*Owner(), property)) found->Write(*start_);
  if (Tween* tween = Running()) tween->Restart();
}

void TweenAnimation::RestartById(const std::string& wanted) {
  for (const Ref<TweenAnimation>& each : Owner()->GetAll<TweenAnimation>())
    if (each->id == wanted) each->Restart();
}

void TweenAnimation::Kill() {
  if (tween_) tween_->Kill();
  start_.reset();
}

void Describe(Class<TweenAnimation>& type) {
  using T = TweenAnimation;
  type.Base<Component>()
      .Scriptable()
      .Field<&T::id>()
      .Field<&T::property>()
      .Field<&T::to>()
      .Field<&T::from>()
      .Field<&T::autoPlay>()
      .Field<&T::duration>()
      .Field<&T::delay>()
      .Field<&T::ease>()
      .Field<&T::curve>()
      .Field<&T::loops>()
      .Field<&T::repeat>()
      .Field<&T::autoKill>()
      .Field<&T::Completed>()
      .Method<&T::Play>()
      .Method<&T::PlayBackwards>()
      .Method<&T::Pause>()
      .Method<&T::Restart>()
      .Method<&T::RestartById>()
      .Method<&T::Rebuild>()
      .Method<&T::Kill>()
      .Property<&T::IsPlaying>();
}

}  // namespace engine
