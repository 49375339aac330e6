#pragma once

#include <memory>

#include "engine/animation/AnimationClip.h"
#include "engine/animation/ObjectProperty.h"
#include "engine/scene/Behaviour.h"

namespace engine {

// Plays one of its states at a time; each is a clip of the same name. When the object becomes active the
// first one begins, unless another was chosen before.
class Animator : public Behaviour {
 public:
  using Clips = std::vector<std::shared_ptr<AnimationClip>>;

  const Clips& States() const { return states_; }
  void SetStates(Clips states);
  bool HasState(std::string_view name) const;

  // Enters it anew even when it is playing. Without such a state an error is logged.
  void Play(const std::string& state) { Play(state, 0); }
  void Play(const std::string& state, float from);  // a share of its length

  float Speed() const { return speed_; }
  void SetSpeed(float speed) { speed_ = speed; }

  // The state that is playing or holds its end; empty when there is none.
  const std::string& State() const;
  float Time() const;  // as a share of its length; a loop counts on beyond 1

 private:
  friend void Describe(Class<Animator>& type);

  struct Track {
    ObjectProperty property;
    const Curve* curve;
  };

  void OnEnabled() override;
  void OnDisabled() override { state_ = nullptr; }
  void OnStep() override;
  void Begin(const std::shared_ptr<AnimationClip>& state, float from);
  void Show();

  Clips states_;
  float speed_ = 1;
  std::shared_ptr<AnimationClip> state_;
  std::vector<Track> tracks_;  // of that state
  float time_ = 0;
};

}  // namespace engine
