#pragma once

#include <functional>

#include "engine/animation/Curve.h"
#include "engine/animation/Ease.h"
#include "engine/core/Callback.h"

namespace engine {

// How a tween runs.
struct TweenSettings {
  enum class Repeat { Restart, BackAndForth, AddUp };

  float duration = 1;
  float delay = 0;
  Ease ease = Ease::OutQuad;
  Curve curve;    // for Ease::Custom
  int loops = 1;  // passes; -1 = endless
  Repeat repeat = Repeat::Restart;
  bool autoKill = true;  // else it can be played again after its end
};

// Changes a value over game time; Tweens.h starts them. One that has ended or was killed is
// gone: keep a Ref<Tween>. A target that is gone ends its tweens without a callback.
class Tween : public Object {
 public:
  using Repeat = TweenSettings::Repeat;
  using Numbers = Vector4;

  // These return the tween itself, so that calls can be chained.
  Tween& SetEase(Ease ease);
  Tween& SetEase(const Curve& curve);
  Tween& SetDelay(float seconds);
  Tween& SetLoops(int passes, Repeat repeat = Repeat::Restart);  // -1 = endless
  Tween& SetAutoKill(bool autoKill);
  Tween& Set(const TweenSettings& settings);
  // Jumps to the given value now and ends where the target is.
  Tween& From();
  Tween& OnStep(Callback<void()> callback);       // after each change of the value
  Tween& OnCompleted(Callback<void()> callback);  // at the natural end, or when killed as completed
  Tween& OnKilled(Callback<void()> callback);     // at every end, after OnCompleted

  void Play();  // forwards from where it is
  void PlayBackwards();
  void Pause() { isPlaying_ = false; }
  void Restart();  // from the start, delay included
  void Rewind();   // back to the start value, and waits there
  void Kill(bool asCompleted = false);
  bool IsPlaying() const { return isPlaying_; }
  double SecondsLeft() const { return Length() - time_; }

  std::string Label() const override;

 private:
  friend class Tweens;
  friend void Describe(Class<Tween>& type);

  using Interpolation = std::function<Numbers(const Numbers& from, const Numbers& to, float fraction)>;

  Tween(Object* target, std::function<Numbers()> get, std::function<void(const Numbers&)> set, Numbers to,
        float duration)
      : target_(target), hasTarget_(target), get_(std::move(get)), set_(std::move(set)), to_(to) {
    settings_.duration = duration;
  }

  bool IsEndless() const { return settings_.loops < 0 && settings_.duration > 0; }
  double Length() const;  // seconds, all loops together
  bool IsTargetGone() const { return hasTarget_ && !target_; }
  void Begin();
  void Apply();
  void Advance(float seconds);
  void Complete();
  void End();
  void Call(Callback<void()> callback);  // by value: a callback may set another one in its place

  Ref<Object> target_;
  bool hasTarget_;
  bool isTimer_ = false;  // made by Tweens::Call
  std::function<Numbers()> get_;
  std::function<void(const Numbers&)> set_;
  Interpolation interpolate_;  // empty: linear
  TweenSettings settings_;
  Numbers from_, to_;
  bool hasBegun_ = false;  // the start value is known
  bool isPlaying_ = true;
  bool isBackwards_ = false;
  double time_ = 0;  // negative during the delay
  Callback<void()> step_, completed_, killed_;
};

}  // namespace engine
