#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/timeline/Sequence.h"

// What the actor of a track does in a cut scene.
namespace engine {

// The actor is active only while this runs.
class ActivationEvent : public SequenceEvent {
 private:
  friend void Describe(Class<ActivationEvent>& type);

  void OnSequenceStarted() override { Switch(false); }
  void OnTriggered() override { Switch(true); }
  void OnFinished() override { Switch(staysActive_); }
  void OnStopped() override { Switch(false); }
  void Switch(bool active);

  bool staysActive_ = false;  // after it has run to its end
};

// The animator on or below the actor plays a state.
class AnimationEvent : public SequenceEvent {
 private:
  friend void Describe(Class<AnimationEvent>& type);

  void OnTriggered() override;

  std::string state_;
};

// A sound plays to its end, unless the sequence is stopped while this runs.
class SoundEvent : public SequenceEvent {
 private:
  friend void Describe(Class<SoundEvent>& type);

  void OnTriggered() override;
  void OnPaused() override;
  void OnResumed() override;
  void OnStopped() override;

  Held<Sound> sound_;
  float volume_ = 1;
  Ref<AudioSource> source_;
};

// While this runs, cameras with a CameraDriver look as the actor does. Other events may move the actor.
class CameraShot : public SequenceEvent {
 private:
  friend class CameraDriver;
  friend void Describe(Class<CameraShot>& type);

  void OnTriggered() override;
  void OnUpdated(float seconds) override { seconds_ = seconds; }
  void OnFinished() override { Release(); }
  void OnStopped() override { Release(); }
  void Release();

  float fieldOfView_ = 0;  // 0: the camera's own
  float blend_ = 0;        // seconds in which the camera comes over from where it was
  float seconds_ = 0;
};

// Lets the shots of sequences steer the camera on its object. Between shots the camera is left alone.
class CameraDriver : public Behaviour {
 public:
  CameraDriver() { SetPriority(1000); }  // after whatever else moves the camera

 private:
  friend class CameraShot;
  friend void Describe(Class<CameraDriver>& type);

  void OnStarted() override;
  void OnLateStep() override;
  void Follow(CameraShot* shot);

  Ref<CameraShot> shot_;
  Vector3 fromPosition_;
  Quaternion fromRotation_;
  float fromFieldOfView_ = 0;
};

}  // namespace engine
