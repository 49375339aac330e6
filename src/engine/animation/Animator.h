#pragma once

#include <limits>
#include <memory>
#include <set>

#include "engine/animation/Playback.h"
#include "engine/scene/Behaviour.h"

namespace engine {

// A state machine that plays one of its states at a time; each is a clip of the same name. When the object
// becomes active the first one begins, unless another was chosen before.
class Animator : public Behaviour {
 public:
  using Clips = std::vector<std::shared_ptr<AnimationClip>>;

  // Taken when all the conditions that it names hold; one that names none, when its state has played through.
  struct Transition {
    std::string from;  // empty: any state
    std::string to;
    std::string trigger;
    std::string flag;
    bool is = true;  // the value that the flag must have
    std::string number;
    float above = std::numeric_limits<float>::lowest();  // the range that the number must lie in
    float below = std::numeric_limits<float>::max();
  };

  const Clips& States() const { return states_; }
  void SetStates(Clips states);
  bool HasStates() const { return !states_.empty(); }
  void SetTransitions(std::vector<Transition> transitions) { transitions_ = std::move(transitions); }

  // Enters it anew even when it is playing. Without such a state an error is logged.
  void Play(const std::string& state) { Play(state, 0); }
  void Play(const std::string& state, float from);  // a fraction of its length

  float Speed() const { return speed_; }
  void SetSpeed(float speed) { speed_ = speed; }

  // Transitions read these in the next step. A trigger stays set until one of them uses it; a trigger that no
  // transition names plays the state of that name.
  void SetTrigger(const std::string& name);
  void ResetTrigger(const std::string& name) { triggers_.erase(name); }
  bool GetFlag(const std::string& name) const { return GetNumber(name) != 0; }
  void SetFlag(const std::string& name, bool flag) { SetNumber(name, flag ? 1 : 0); }
  float GetNumber(const std::string& name) const;  // 0 until it is set
  void SetNumber(const std::string& name, float number) { numbers_.Set(name, number); }

  // The state that is playing or holds its end; empty when there is none.
  const std::string& State() const;
  float Time() const;  // as a fraction of the state's length; a loop counts on beyond 1

 private:
  friend void Describe(Class<Animator>& type);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnStep() override;
  std::shared_ptr<AnimationClip> FindState(std::string_view name) const;
  bool IsDue(const Transition& transition) const;

  Clips states_;
  std::vector<Transition> transitions_;
  float speed_ = 1;
  OrderedMap<std::string, float> numbers_;  // flags too, as 0 and 1
  std::set<std::string> triggers_;          // those that are set
  std::shared_ptr<Playback> playback_;  // shared with a step, during which a property's hook may replace it
};
void Describe(Class<Animator::Transition>& type);

}  // namespace engine
