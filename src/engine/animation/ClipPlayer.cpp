#include "engine/animation/ClipPlayer.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"

namespace engine {

ClipPlayer::Clips ClipPlayer::GetClips() const {
  Clips clips;
  for (const std::shared_ptr<State>& state : states_) clips.push_back(state->clip);
  return clips;
}

void ClipPlayer::SetClips(const Clips& clips) {
  states_.clear();
  for (const std::shared_ptr<AnimationClip>& clip : clips)
    if (clip) AddClip(clip, clip->name);
}

void ClipPlayer::AddClip(std::shared_ptr<AnimationClip> clip, const std::string& name) {
  if (!clip) throw NullReference();
  if (clip->name != name) {  // a copy of this player knows its clips by their own names
    clip = std::make_shared<AnimationClip>(*clip);
    clip->name = name;
  }
  const auto present = std::ranges::find(states_, name, &State::name);
  (present == states_.end() ? states_.emplace_back() : *present) = std::make_shared<State>(State{name, clip});
}

std::shared_ptr<ClipPlayer::State> ClipPlayer::FindState(std::string_view name) const {
  const auto found = std::ranges::find(states_, name, &State::name);
  return found == states_.end() ? nullptr : *found;
}

bool ClipPlayer::Play() {
  return Play(defaultClip_.empty() && !states_.empty() ? states_.front()->name : defaultClip_);
}

bool ClipPlayer::Play(const std::string& name) {
  const std::shared_ptr<State> state = FindState(name);
  if (state && state != current_) Begin(state);
  return state != nullptr;
}

std::shared_ptr<ClipPlayer::State> ClipPlayer::QueueNow(const std::string& name) {
  const std::shared_ptr<State> state = FindState(name);
  if (!state) return nullptr;
  const auto copy = std::make_shared<State>(*state);
  Begin(copy);
  return copy;
}

void ClipPlayer::Begin(std::shared_ptr<State> state) {
  playback_ = std::make_shared<Playback>(state->clip, *Owner());
  current_ = std::move(state);
}

void ClipPlayer::Stop() {
  playback_ = nullptr;
  current_ = nullptr;
}

void ClipPlayer::OnEnabled() {
  if (autoPlay_ && !IsPlaying()) Play();
}

void ClipPlayer::OnStep() {
  const std::shared_ptr<Playback> playback = playback_;
  if (!playback) return;
  const auto events = playback->Advance(Clock::Delta() * current_->speed);
  if (playback == playback_ && playback->Head().IsOver()) Stop();
  SendEvents(events, Owner());
}

void Describe(Class<ClipPlayer>& type) {
  type.Base<Behaviour>()
      .Field<&ClipPlayer::GetClips, &ClipPlayer::SetClips>("Clips")
      .Field<&ClipPlayer::defaultClip_>("DefaultClip")
      .Field<&ClipPlayer::autoPlay_>("AutoPlay")
      .Property<&ClipPlayer::IsPlaying>()
      .Method<Overload<>(&ClipPlayer::Play)>()
      .Method<Overload<const std::string&>(&ClipPlayer::Play)>()
      .Method<&ClipPlayer::Stop>();
}

}  // namespace engine
