#pragma once

#include <memory>

#include "engine/animation/Playback.h"
#include "engine/scene/Behaviour.h"

namespace engine {

// Plays one clip at a time on request, without an animator's transitions. A clip that doesn't loop stops at
// its end and leaves the object as it is there.
class ClipPlayer : public Behaviour {
 public:
  using Clips = std::vector<std::shared_ptr<AnimationClip>>;

  // A clip as this player has it.
  struct State {
    std::string name;
    std::shared_ptr<AnimationClip> clip;
    float speed = 1;

    float Length() const { return clip->Length(); }
  };

  Clips GetClips() const;
  void SetClips(const Clips& clips);                                           // each under its own name
  void AddClip(std::shared_ptr<AnimationClip> clip, const std::string& name);  // replaces one of that name
  bool HasClip(std::string_view name) const { return FindState(name) != nullptr; }
  std::shared_ptr<State> FindState(std::string_view name) const;

  // Whether the default clip begins whenever the object becomes active.
  bool AutoPlay() const { return autoPlay_; }
  void SetAutoPlay(bool autoPlay) { autoPlay_ = autoPlay; }
  // Without one, the first clip is the default.
  const std::string& DefaultClip() const { return defaultClip_; }
  void SetDefaultClip(std::string name) { defaultClip_ = std::move(name); }

  // These leave a clip alone that is playing already. False when there is no such clip.
  bool Play();
  bool Play(const std::string& name);
  // Starts the clip over with a copy of its state, so a speed set on the result counts for this run only.
  // Null when there is no such clip.
  std::shared_ptr<State> QueueNow(const std::string& name);
  void Stop();
  bool IsPlaying() const { return playback_ != nullptr; }

 private:
  friend void Describe(Class<ClipPlayer>& type);

  void OnEnabled() override;
  void OnDisabled() override { Stop(); }
  void OnStep() override;
  void Begin(std::shared_ptr<State> state);

  std::vector<std::shared_ptr<State>> states_;
  std::string defaultClip_;
  bool autoPlay_ = true;
  std::shared_ptr<State> current_;
  std::shared_ptr<Playback> playback_;  // shared with a step, during which a property's hook may replace it
};

}  // namespace engine
