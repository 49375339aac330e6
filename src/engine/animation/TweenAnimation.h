#pragma once

#include <optional>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"
#include "engine/ui/events/WidgetEvent.h"

namespace engine {

// A tween that is set up in a template. An object may have several. It keeps its tween until it is killed, so
// autoKill only counts for others that run a tween by these settings.
class TweenAnimation : public Component, public TweenSettings {
 public:
  std::string id;
  std::string property = "LocalPosition";  // see ObjectProperty
  Value to;                                // a number or a list of them
  bool from = false;                       // jumps there and ends where the target is
  bool autoPlay = true;                    // when the object is first active
  WidgetEvent<> Completed;

  void Play();  // forwards from where it is
  void PlayBackwards();
  void Pause();
  // From the start and with the delay that it was made with. Makes the tween when there is none.
  void Restart();
  // Restarts all on the same object that have this id.
  void RestartById(const std::string& id);
  // Recreates the tween from the settings, which may have changed; it waits to be played.
  void Rebuild();
  void Kill();
  bool IsPlaying() const { return tween_ && tween_->IsPlaying(); }

 private:
  friend void Describe(Class<TweenAnimation>& type);

  void OnCreated() override;
  void OnDestroyed() override { Kill(); }
  Tween* Running();  // made when there is none; null when there is no such property

  Ref<Tween> tween_;
  std::optional<Vector4> start_;  // the value that the tween started from
};

}  // namespace engine
