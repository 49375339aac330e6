/*
 * Moves a playhead through a baked clip and shows the frame mesh that belongs to its time. Each
 * start passes through Begin, which makes a new playhead and shows its frame at once; OnStep then
 * advances it, sends the events and reports the end. The index current_ serves both clips_ and
 * loops_, so SetClips replaces them together.
 */
#include "engine/models/BakedClipPlayer.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void BakedClipPlayer::SetClips(BakedClips* clips) {
  clips_ = clips;
  current_ = -1;
  isPlaying_ = false;
  // The flags are copied, so a wrap set on this player leaves the shared clips as they are.
  loops_.clear();
  if (clips)
    for (const BakedClips::Clip& clip : clips->Clips()) loops_.push_back(clip.loops);
}

void BakedClipPlayer::SetEventReceiver(SceneObject* receiver) {
  receiver_ = receiver;
}

int BakedClipPlayer::IndexOf(const std::string& name) const {
  if (!clips_ || !name.starts_with(namePrefix_)) return -1;
  const BakedClips::Clip* clip = clips_->Find(std::string_view(name).substr(namePrefix_.size()));
  // Find returns an address within Clips(), so the distance from its start is the index.
  return clip ? static_cast<int>(clip - clips_->Clips().data()) : -1;
}

const BakedClips::Clip* BakedClipPlayer::Current() const {
  return clips_ && current_ != -1 ? &clips_->Clips()[current_] : nullptr;
}

std::string BakedClipPlayer::CurrentClip() const {
  return Current() ? namePrefix_ + Current()->name : std::string();
}

const std::vector<Held<Mesh>>* BakedClipPlayer::Frames(const std::string& name) const {
  const int index = IndexOf(name);
  return index == -1 ? nullptr : &clips_->Clips()[index].frames;
}

void BakedClipPlayer::Play(const std::string& name, bool randomStart, std::optional<Wrap> wrap) {
  const int index = IndexOf(name);
  if (index == -1) return Log::Error(Owner()->Name() + " has no baked clip " + name);
  Play(index, randomStart, wrap);
}

void BakedClipPlayer::Play(int index, bool randomStart, std::optional<Wrap> wrap) {
  if (!clips_ || index < 0 || size_t(index) >= loops_.size())
    return Log::Error(Owner()->Name() + " has no baked clip " + std::to_string(index));
  // Returns before the wrap is stored; SetWrap is the way to change a clip that is playing. One
  // that has finished passes and starts over.
  if (isPlaying_ && index == current_) return;
  current_ = index;
  if (wrap) loops_[index] = wrap == Wrap::Loop;
  Begin(randomStart ? Random::Range(0.0f, 1.0f) : 0);
}

bool BakedClipPlayer::SetWrap(int index, Wrap wrap) {
  if (index < 0 || size_t(index) >= loops_.size()) return false;
  loops_[index] = wrap == Wrap::Loop;
  // The playhead takes the wrap when it is made, so a new one goes on from the same place: 0.5 s
  // into a 2 s clip is 0.25.
  if (isPlaying_ && index == current_) Begin(Current()->length > 0 ? head_.Seconds() / Current()->length : 0);
  return true;
}

void BakedClipPlayer::Restart() {
  if (Current()) Begin(0);
}

// Needs a current clip, which the callers ensure.
void BakedClipPlayer::Begin(float fraction) {
  head_ = Playhead(Current()->length, loops_[current_], fraction);
  isPlaying_ = true;
  Show();
}

void BakedClipPlayer::Show() {
  if (!renderer_) renderer_ = Get<MeshRenderer>();
  const BakedClips::Clip& clip = *Current();
  if (renderer_) renderer_->SetMesh(clip.FrameAt(clip.length > 0 ? head_.Seconds() / clip.length : 0));
}

void BakedClipPlayer::OnEnabled() {
  // A current clip, even a finished one, keeps this from starting the first again.
  if (autoPlay_ && clips_ && !loops_.empty() && !Current()) Play(0);
}

void BakedClipPlayer::OnStep() {
  if (!isPlaying_ || !Current()) return;
  const auto events = head_.Advance(Clock::Delta(), Current()->events);
  Show();
  const Ref<SceneObject> receiver = receiver_ ? receiver_.Get() : Owner();
  // A looping clip without length goes on, whatever the playhead says.
  if (!head_.IsOver() || (loops_[current_] && Current()->length <= 0)) return SendEvents(events, receiver);

  // Cleared before the handlers run. Otherwise Play would turn away a handler that starts the same
  // clip again, and clearing it later would stop a clip they had started.
  isPlaying_ = false;
  const std::string name = CurrentClip();  // handlers may play another clip and set another callback
  const auto finished = finished_;
  SendEvents(events, receiver);
  finished(name);
}

void Describe(Class<BakedClipPlayer>& type) {
  using T = BakedClipPlayer;
  type.Base<Behaviour>()
      .Enum<T::Wrap::Once, T::Wrap::Loop>()
      .Field<&T::GetClips, &T::SetClips>("Clips")
      .Field<&T::namePrefix_>("NamePrefix")
      .Field<&T::autoPlay_>("AutoPlay")
      .Field<&T::receiver_>("EventReceiver")
      .Property<&T::CurrentClip>()
      .Method<[](T& player, const std::string& name) { player.Play(name); }>("Play")
      .Method<&T::Restart>();
}

}  // namespace engine
