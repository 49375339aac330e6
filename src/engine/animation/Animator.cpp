#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void Animator::SetStates(Clips states) {
  std::erase(states, nullptr);
  states_ = std::move(states);
}

bool Animator::HasState(std::string_view name) const {
  return std::ranges::any_of(states_, [&](const auto& state) { return state->name == name; });
}

void Animator::Play(const std::string& name, float from) {
  const auto found = std::ranges::find_if(states_, [&](const auto& state) { return state->name == name; });
  if (found == states_.end())
    Log::Error("The animator of " + Owner()->Name() + " has no state " + name);
  else
    Begin(*found, from);
}

void Animator::Begin(const std::shared_ptr<AnimationClip>& state, float from) {
  state_ = state;
  time_ = from * state->Length();
  tracks_.clear();
  for (const AnimationClip::Track& track : state->tracks) {
    Transform* child = track.path.empty() ? &GetTransform() : GetTransform().Child(track.path).Get();
    if (!child)
      Log::Error("The state " + state->name + " of " + Owner()->Name() + " moves a missing " + track.path);
    else if (const auto property = ObjectProperty::Find(*child->Owner(), track.property))
      tracks_.push_back({*property, &track.curve});
  }
  Show();
}

void Animator::OnEnabled() {
  if (!state_ && !states_.empty()) Begin(states_.front(), 0);
}

void Animator::OnStep() {
  if (!state_) return;
  time_ += Clock::Delta() * speed_;
  Show();
}

void Animator::Show() {
  const float length = state_->Length();
  const float time = state_->loops && length > 0 ? std::fmod(time_, length) : std::min(time_, length);
  for (const Track& track : tracks_) {
    const float number = track.curve->At(time);
    track.property.Write({number, number, number, number});
  }
}

const std::string& Animator::State() const {
  static const std::string none;
  return state_ ? state_->name : none;
}

float Animator::Time() const {
  const float length = state_ ? state_->Length() : 0;
  if (length <= 0) return state_ ? 1 : 0;
  return state_->loops ? time_ / length : std::min(time_ / length, 1.0f);
}

void Describe(Class<Animator>& type) {
  type.Base<Behaviour>()
      .Field<&Animator::States, &Animator::SetStates>("States")
      .Field<&Animator::Speed, &Animator::SetSpeed>("Speed")
      .Property<&Animator::State>("State")
      .Property<&Animator::Time>("Time")
      .Method<Overload<const std::string&>(&Animator::Play)>("Play")
      .Method<Overload<const std::string&, float>(&Animator::Play)>("Play");
}

}  // namespace engine
