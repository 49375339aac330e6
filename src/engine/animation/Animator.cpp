#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void Animator::SetStates(Clips states) {
  std::erase(states, nullptr);
  states_ = std::move(states);
}

std::shared_ptr<AnimationClip> Animator::FindState(std::string_view name) const {
  const auto found = std::ranges::find(states_, name, &AnimationClip::name);
  return found == states_.end() ? nullptr : *found;
}

void Animator::Play(const std::string& name, float from) {
  if (const auto state = FindState(name))
    playback_ = std::make_shared<Playback>(state, *Owner(), from);
  else
    Log::Error("The animator of " + Owner()->Name() + " has no state " + name);
}

void Animator::SetTrigger(const std::string& name) {
  if (std::ranges::find(transitions_, name, &Transition::trigger) != transitions_.end())
    triggers_.insert(name);
  else
    Play(name);
}

float Animator::GetNumber(const std::string& name) const {
  const float* number = numbers_.Find(name);
  return number ? *number : 0;
}

const std::string& Animator::State() const {
  static const std::string none;
  return playback_ ? playback_->Clip().name : none;
}

float Animator::Time() const {
  return playback_ ? playback_->Head().Fraction() : 0;
}

void Animator::OnEnabled() {
  if (!playback_ && HasStates()) Play(states_.front()->name);
}

void Animator::OnDisabled() {
  playback_ = nullptr;
  triggers_.clear();
}

bool Animator::IsDue(const Transition& transition) const {
  const auto& [from, to, trigger, flag, is, number, above, below] = transition;
  if (!from.empty() && from != State()) return false;
  if (trigger.empty() && to == State()) return false;  // only a trigger starts a state over
  if (trigger.empty() && flag.empty() && number.empty()) return Time() >= 1;
  return (trigger.empty() || triggers_.contains(trigger)) && (flag.empty() || GetFlag(flag) == is) &&
         (number.empty() || (GetNumber(number) > above && GetNumber(number) < below));
}

void Animator::OnStep() {
  const auto due = std::ranges::find_if(transitions_, [this](const Transition& each) { return IsDue(each); });
  if (due != transitions_.end()) {
    triggers_.erase(due->trigger);
    Play(due->to);
  }
  if (const std::shared_ptr<Playback> playback = playback_)
    SendEvents(playback->Advance(Clock::Delta() * speed_), Owner());
}

void Describe(Class<Animator::Transition>& type) {
  using T = Animator::Transition;
  type.Scriptable()
      .Field<&T::from>()
      .Field<&T::to>()
      .Field<&T::trigger>()
      .Field<&T::flag>()
      .Field<&T::is>()
      .Field<&T::number>()
      .Field<&T::above>()
      .Field<&T::below>();
}

void Describe(Class<Animator>& type) {
  type.Base<Behaviour>()
      .Scriptable()
      .Field<&Animator::States, &Animator::SetStates>()
      .Field<&Animator::transitions_>("Transitions")
      .Field<&Animator::Speed, &Animator::SetSpeed>()
      .Property<&Animator::State>()
      .Property<&Animator::Time>()
      .Method<Overload<const std::string&>(&Animator::Play)>()
      .Method<Overload<const std::string&, float>(&Animator::Play)>()
      .Method<&Animator::SetTrigger>()
      .Method<&Animator::ResetTrigger>()
      .Method<&Animator::GetFlag>()
      .Method<&Animator::SetFlag>()
      .Method<&Animator::GetNumber>()
      .Method<&Animator::SetNumber>();
}

}  // namespace engine
