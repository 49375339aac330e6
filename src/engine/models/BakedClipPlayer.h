#pragma once

#include <optional>

#include "engine/animation/Playhead.h"
#include "engine/core/Callback.h"
#include "engine/models/BakedClips.h"
#include "engine/scene/Behaviour.h"

namespace engine {

class MeshRenderer;

// Plays baked clips by giving the MeshRenderer of its object one frame mesh after the other.
class BakedClipPlayer : public Behaviour {
 public:
  enum class Wrap { Once = 1, Loop = 2 };

  BakedClips* GetClips() const { return clips_; }
  void SetClips(BakedClips* clips);

  // A clip that is playing already is left alone. A wrap stays the clip's own on this player from then on.
  // A missing clip is logged and changes nothing.
  void Play(const std::string& name, bool randomStart = false, std::optional<Wrap> wrap = {});
  void Play(int index, bool randomStart = false, std::optional<Wrap> wrap = {});
  // Also for the clip that is playing. False when there is no such clip.
  bool SetWrap(int index, Wrap wrap);
  void Restart();  // the current clip, from its beginning
  bool IsPlaying() const { return isPlaying_; }
  std::string CurrentClip() const;  // which is playing or holds its last frame; empty when there is none

  // Gets the name of a clip that doesn't loop, at its end.
  void SetFinished(Callback<void(const std::string&)> finished) { finished_ = std::move(finished); }
  // The object that the clips' events are sent to, in place of the player's own.
  void SetEventReceiver(SceneObject* receiver);

  // Null when there is no such clip. A template can be asked, too.
  const std::vector<Held<Mesh>>* Frames(const std::string& name) const;

 private:
  friend void Describe(Class<BakedClipPlayer>& type);

  void OnEnabled() override;
  void OnStep() override;
  int IndexOf(const std::string& name) const;  // -1 when there is none
  const BakedClips::Clip* Current() const;
  void Begin(float fraction);
  void Show();

  Held<BakedClips> clips_;
  std::string namePrefix_;  // of each clip: the model's "idle" is played as "Archer_idle"
  bool autoPlay_ = true;    // the first clip, when the object is first active
  Callback<void(const std::string&)> finished_;
  Ref<SceneObject> receiver_;
  Ref<MeshRenderer> renderer_;

  std::vector<bool> loops_;  // of each clip
  int current_ = -1;
  bool isPlaying_ = false;
  Playhead head_;
};

}  // namespace engine
