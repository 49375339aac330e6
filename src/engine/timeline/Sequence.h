#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {

class Sequence;

// A line of a sequence, whose events do something to its actor. It stands on an object below the sequence,
// the events on the same one or below that.
class SequenceTrack : public Component {
 public:
  SceneObject* Actor() const { return actor_; }
  void SetActor(SceneObject* actor) { actor_ = actor; }

 private:
  friend class Sequence;
  friend void Describe(Class<SequenceTrack>& type);

  virtual void OnPlayed() {}   // before the first event
  virtual void OnStopped() {}  // after the last one

  Ref<SceneObject> actor_;
};

// Something that happens at a time of a sequence and may last. Derived classes override what they need.
class SequenceEvent : public Component {
 public:
  float Start() const { return start_; }  // in seconds of the sequence
  void SetStart(float seconds) { start_ = seconds; }
  float Length() const { return length_; }
  void SetLength(float seconds) { length_ = seconds; }

  bool IsRunning() const { return state_ == State::Running; }
  Sequence* GetSequence() const { return sequence_; }
  // Of its track, or null.
  SceneObject* Actor() const;

 private:
  friend class Sequence;
  friend void Describe(Class<SequenceEvent>& type);

  virtual void OnInitialised() {}      // once, before the sequence plays first
  virtual void OnSequenceStarted() {}  // each time it is played, before any event is triggered
  virtual void OnTriggered() {}        // once in each pass
  virtual void OnUpdated(float) {}     // each frame while it runs: seconds since its start
  virtual void OnPaused() {}
  virtual void OnResumed() {}
  virtual void OnFinished() {}  // its time is over
  virtual void OnStopped() {}   // the sequence was stopped while it ran

  enum class State { Waiting, Running, Over };

  float start_ = 0;
  float length_ = 0;
  Ref<Sequence> sequence_;
  State state_ = State::Waiting;
};

// Plays the events below it in their time.
class Sequence : public Behaviour {
 public:
  void Play();           // from the start
  void PlayLooping();    // the same, again and again, whatever its own setting
  void PlayBackwards();  // from the end
  void Stop();           // as does its object when it becomes inactive
  void Pause();
  void Resume();
  bool IsPlaying() const { return isPlaying_; }  // not while it is paused
  bool IsForward() const { return isForward_; }

  float Time() const { return time_; }
  // Until the last event is over, or longer.
  float Length() const;
  float Speed() const { return speed_; }
  void SetSpeed(float speed) { speed_ = speed; }

  // Transform tracks forget where their actors stood at first.
  void ClearSnapshots();

 private:
  friend void Describe(Class<Sequence>& type);

  void OnEnabled() override;
  void OnDisabled() override { Stop(); }
  void OnStep() override;
  void Begin(bool forward, bool loops);
  void Advance();                            // lets everything happen that is due by now
  void Tell(void (SequenceEvent::*hook)());  // those that run

  float length_ = 0;
  float speed_ = 1;
  bool loops_ = false;
  bool autoPlay_ = false;  // whenever the object becomes active

  std::vector<Ref<SequenceEvent>> events_;  // in the order in which they come
  bool isPlaying_ = false;
  bool isPaused_ = false;
  bool isForward_ = true;
  bool isLooping_ = false;
  float time_ = 0;
  float end_ = 0;
  int run_ = 0;  // counts starts and stops: an event may start or stop the sequence
};

}  // namespace engine
