#include "engine/animation/Tween.h"

#include <algorithm>
#include <limits>

#include "engine/animation/Numbers.h"
#include "engine/core/Class.h"
#include "engine/scene/Component.h"

namespace engine {

Tween& Tween::SetEase(Ease ease) {
  settings_.ease = ease;
  return *this;
}
Tween& Tween::SetEase(const Curve& curve) {
  settings_.ease = Ease::Custom;
  settings_.curve = curve;
  return *this;
}
Tween& Tween::SetDelay(float seconds) {
  settings_.delay = seconds;
  time_ = -seconds;
  return *this;
}
Tween& Tween::SetLoops(int passes, Repeat repeat) {
  settings_.loops = passes;
  settings_.repeat = repeat;
  return *this;
}
Tween& Tween::SetAutoKill(bool autoKill) {
  settings_.autoKill = autoKill;
  return *this;
}
Tween& Tween::Set(const TweenSettings& settings) {
  settings_ = settings;
  return SetDelay(settings.delay);
}

Tween& Tween::From() {
  from_ = std::exchange(to_, get_());
  hasBegun_ = true;
  set_(from_);
  return *this;
}

Tween& Tween::OnStep(Callback<void()> callback) {
  step_ = std::move(callback);
  return *this;
}
Tween& Tween::OnCompleted(Callback<void()> callback) {
  completed_ = std::move(callback);
  return *this;
}
Tween& Tween::OnKilled(Callback<void()> callback) {
  killed_ = std::move(callback);
  return *this;
}

void Tween::Play() {
  isBackwards_ = false;
  isPlaying_ = true;
}

void Tween::PlayBackwards() {
  isBackwards_ = true;
  isPlaying_ = true;
}

void Tween::Restart() {
  Rewind();
  time_ = -settings_.delay;
  Play();
}

void Tween::Rewind() {
  isPlaying_ = false;
  time_ = 0;
  if (hasBegun_ && !IsTargetGone()) Apply();
}

void Tween::Kill(bool asCompleted) {
  if (!IsAlive()) return;
  if (asCompleted && !IsEndless() && !IsTargetGone()) {
    time_ = Length();
    Begin();
    Apply();
    Call(completed_);
  }
  End();
}

std::string Tween::Label() const {
  return target_ ? "Tween of " + target_->Label() : "Tween";
}

double Tween::Length() const {
  if (settings_.duration <= 0) return 0;
  return settings_.loops < 0 ? std::numeric_limits<double>::infinity()
                             : double{settings_.duration} * std::max(settings_.loops, 1);
}

void Tween::Begin() {
  if (hasBegun_) return;
  hasBegun_ = true;
  from_ = get_();
}

// Writes the value that belongs to the present time.
void Tween::Apply() {
  const double passes = IsEndless() ? std::numeric_limits<double>::infinity() : std::max(settings_.loops, 1);
  const double position = settings_.duration > 0 ? time_ / settings_.duration : passes;
  const double pass = std::min(std::floor(position), passes - 1);  // the last one ends at 1, not at 0
  float fraction = static_cast<float>(position - pass);
  if (settings_.repeat == Repeat::BackAndForth && std::fmod(pass, 2) == 1) fraction = 1 - fraction;
  fraction = settings_.ease == Ease::Custom ? settings_.curve.At(fraction) : Eased(settings_.ease, fraction);

  Numbers value = interpolate_ ? interpolate_(from_, to_, fraction) : Lerp(from_, to_, fraction);
  if (settings_.repeat == Repeat::AddUp && pass > 0) {
    const auto add = [&](float& number, float from, float to) {
      number += static_cast<float>(pass) * (to - from);
    };
    add(value.x, from_.x, to_.x);
    add(value.y, from_.y, to_.y);
    add(value.z, from_.z, to_.z);
    add(value.w, from_.w, to_.w);
  }
  set_(value);
}

void Tween::Advance(float seconds) {
  if (IsTargetGone()) return Retire();
  if (!isPlaying_) return;
  time_ += isBackwards_ ? -seconds : seconds;
  if (time_ < 0 && !isBackwards_) return;
  Begin();
  const double length = Length();
  const bool isOver = isBackwards_ ? time_ <= 0 : time_ >= length;
  time_ = std::clamp(time_, 0.0, length);
  Apply();
  Call(step_);
  if (isOver && isPlaying_ && IsAlive() && !IsTargetGone()) {
    isPlaying_ = false;
    if (!isBackwards_) Complete();
  }
}

void Tween::Complete() {
  Call(completed_);
  if (settings_.autoKill && !isPlaying_) End();  // the callback may have started it again
}

void Tween::End() {
  if (!IsAlive()) return;
  Retire();
  Call(killed_);
}

void Tween::Call(Callback<void()> callback) {
  Guarded(*this, [&] { callback(); });
}

void Describe(Class<Tween>& type) {
  using enum TweenSettings::Repeat;
  using enum Ease;
  type.Scriptable()
      .Enum<Restart, BackAndForth, AddUp>("Tween.Repeat")
      .Enum<Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
            InQuart, OutQuart, InOutQuart, Custom>()
      .Property<&Tween::IsPlaying>()
      .Method<Overload<Ease>(&Tween::SetEase)>()
      .Method<Overload<const Curve&>(&Tween::SetEase)>()
      .Method<&Tween::SetDelay>()
      .Method<[](Tween& tween, int passes, std::optional<Tween::Repeat> repeat) -> Tween* {
        return &tween.SetLoops(passes, repeat.value_or(Tween::Repeat::Restart));
      }>("SetLoops")
      .Method<&Tween::From>()
      .Method<&Tween::OnStep>()
      .Method<&Tween::OnCompleted>()
      .Method<&Tween::OnKilled>()
      .Method<&Tween::Play>()
      .Method<&Tween::PlayBackwards>()
      .Method<&Tween::Pause>()
      .Method<&Tween::Restart>()
      .Method<&Tween::Rewind>()
      .Method<&Tween::Kill>();
}

}  // namespace engine
