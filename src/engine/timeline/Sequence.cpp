/*
 * Runs timed events along a playhead. Begin collects and sorts them, tells tracks and events that
 * a run starts, and places time_ at one end; OnStep moves it, and Advance takes events from
 * Waiting through Running to Over, calling their hooks on the way. A hook may itself play or stop
 * the sequence, so Advance and Tell work on copies of events_, and run_ shows Advance that its
 * pass is outdated.
 */
#include "engine/timeline/Sequence.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/timeline/TransformTrack.h"

namespace engine {

SceneObject* SequenceEvent::Actor() const {
  const Ref<SequenceTrack> track = Owner()->GetAbove<SequenceTrack>();
  return track ? track->Actor() : nullptr;
}

float Sequence::Length() const {
  // The set length is a minimum: with 2 set and events ending at 3 and 5 the result is 5, with 8
  // set it is 8.
  float length = length_;
  for (const Ref<SequenceEvent>& event : Owner()->GetAllBelow<SequenceEvent>(true))
    length = std::max(length, event->start_ + event->length_);
  return length;
}

void Sequence::OnEnabled() {
  if (autoPlay_) Play();
}

void Sequence::Play() {
  Begin(true, loops_);
}

void Sequence::PlayLooping() {
  Begin(true, true);
}

void Sequence::PlayBackwards() {
  Begin(false, loops_);
}

void Sequence::Begin(bool forward, bool loops) {
  Stop();
  events_ = Owner()->GetAllBelow<SequenceEvent>(true);
  // Events with equal starts keep the order in which they were found; playing backwards reverses
  // that as well.
  std::ranges::stable_sort(events_, {}, [](const auto& event) { return event->start_; });
  if (!forward) std::ranges::reverse(events_);
  for (const Ref<SequenceEvent>& event : events_) {
    event->state_ = SequenceEvent::State::Waiting;
    // An event that already belongs to this sequence was initialised by an earlier run.
    if (event->sequence_ == this) continue;
    event->sequence_ = this;
    Guarded(*event, [&] { event->OnInitialised(); });
  }
  // Tracks come before OnSequenceStarted and OnTriggered, so that a TransformTrack restores or
  // records the pose before those hooks can change it.
  for (const Ref<SequenceTrack>& track : Owner()->GetAllBelow<SequenceTrack>(true)) track->OnPlayed();
  for (const Ref<SequenceEvent>& event : std::vector(events_))
    if (event) Guarded(*event, [&] { event->OnSequenceStarted(); });
  end_ = Length();
  isLooping_ = loops;
  time_ = forward ? 0 : end_;
  isForward_ = forward;
  isPlaying_ = true;
  // Events due at the starting end are triggered within the call to Play, not a step later.
  Advance();
}

void Sequence::Stop() {
  if (!isPlaying_ && !isPaused_) return;
  // Makes an Advance further up the call stack give up after the hook that led here.
  ++run_;
  isPlaying_ = isPaused_ = false;
  time_ = 0;
  // Must precede the change to Over, because Tell reaches only running events. The tracks follow
  // last, so a restored pose wins over what OnStopped did.
  Tell(&SequenceEvent::OnStopped);
  for (const Ref<SequenceEvent>& event : events_)
    if (event) event->state_ = SequenceEvent::State::Over;
  for (const Ref<SequenceTrack>& track : Owner()->GetAllBelow<SequenceTrack>(true)) track->OnStopped();
}

void Sequence::Pause() {
  if (!isPlaying_) return;
  isPlaying_ = false;
  isPaused_ = true;
  Tell(&SequenceEvent::OnPaused);
}

void Sequence::Resume() {
  if (!isPaused_) return;
  isPlaying_ = true;
  isPaused_ = false;
  Tell(&SequenceEvent::OnResumed);
}

void Sequence::Tell(void (SequenceEvent::*hook)()) {
  const std::vector<Ref<SequenceEvent>> events = events_;
  for (const Ref<SequenceEvent>& event : events)
    if (event && event->state_ == SequenceEvent::State::Running) Guarded(*event, [&] { (event->*hook)(); });
}

void Sequence::OnStep() {
  if (!isPlaying_) return;
  time_ += Clock::Delta() * speed_ * (isForward_ ? 1.0f : -1.0f);
  Advance();
}

void Sequence::Advance() {
  using State = SequenceEvent::State;
  // Stop and a nested Advance both raise run_, so a difference after a hook means that this pass
  // must touch nothing more.
  const int run = ++run_;
  const std::vector<Ref<SequenceEvent>> events = events_;
  for (const Ref<SequenceEvent>& event : events) {
    if (!event || event->state_ == State::Over) continue;
    const float start = event->start_, end = start + event->length_;
    if (isForward_ ? time_ < start : time_ > end) continue;
    Guarded(*event, [&] {
      if (event->state_ == State::Waiting) {
        event->state_ = State::Running;
        event->OnTriggered();
      }
      // A long step skips no event: with start 2, length 1 and a jump from 1.9 to 3.5, it is
      // triggered, updated with 1 and finished in this one pass.
      if (run == run_ && event) event->OnUpdated(std::clamp(time_ - start, 0.0f, event->length_));
      if (run != run_ || !event || (isForward_ ? time_ < end : time_ > start)) return;
      // Set before the hook, so that a Stop called from OnFinished does not also send OnStopped to
      // this event.
      event->state_ = State::Over;
      event->OnFinished();
    });
    if (run != run_) return;
  }
  if (isForward_ ? time_ < end_ : time_ > 0) return;
  // A sequence of length 0 ends even when looping; otherwise its events would fire again in each
  // step.
  if (isLooping_ && end_ > 0) {
    // The overshoot is dropped: with an end of 4, reaching 4.1 restarts at 0. Only the events'
    // states are reset; OnSequenceStarted and the tracks' OnPlayed are not called again.
    time_ = isForward_ ? 0 : end_;
    for (const Ref<SequenceEvent>& event : events)
      if (event) event->state_ = State::Waiting;
  } else {
    isPlaying_ = false;
  }
}

void Sequence::ClearSnapshots() {
  for (const Ref<TransformTrack>& track : Owner()->GetAllBelow<TransformTrack>(true)) track->ClearSnapshot();
}

void Describe(Class<SequenceTrack>& type) {
  type.Base<Component>().Scriptable().Field<&SequenceTrack::actor_>("Actor");
}

void Describe(Class<SequenceEvent>& type) {
  type.Base<Component>().Field<&SequenceEvent::start_>("Start").Field<&SequenceEvent::length_>("Length");
}

void Describe(Class<Sequence>& type) {
  type.Base<Behaviour>()
      .Scriptable()
      .Field<&Sequence::length_>("Length")
      .Field<&Sequence::speed_>("Speed")
      .Field<&Sequence::loops_>("Loops")
      .Field<&Sequence::autoPlay_>("AutoPlay")
      .Method<&Sequence::Play>()
      .Method<&Sequence::PlayLooping>()
      .Method<&Sequence::PlayBackwards>()
      .Method<&Sequence::Stop>()
      .Method<&Sequence::Pause>()
      .Method<&Sequence::Resume>()
      .Method<&Sequence::ClearSnapshots>()
      .Property<&Sequence::IsPlaying>()
      .Property<&Sequence::IsForward>()
      .Property<&Sequence::Time>();
}

}  // namespace engine
