/*
 * Carries out what sequence events stand for: switching an actor on, playing an animation state or
 * a sound, or framing a shot. The sequence calls the event hooks. A CameraShot only hands itself
 * to the drivers, and a CameraDriver then reads the shot's progress in each late step to move its
 * camera.
 */
#include "engine/timeline/ActorEvents.h"

#include "engine/animation/Animator.h"
#include "engine/animation/Ease.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Class.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/Scene.h"

namespace engine {

void ActivationEvent::Switch(bool active) {
  if (SceneObject* actor = Actor()) actor->SetActive(active);
}

void AnimationEvent::OnTriggered() {
  if (!Actor()) return;
  if (const Ref<Animator> animator = Actor()->GetBelow<Animator>()) animator->Play(state_);
}

void SoundEvent::OnTriggered() {
  if (!source_) {
    // The source is made on first use, on the event's own object rather than the actor's, and kept
    // for later passes.
    source_ = &Owner()->Add<AudioSource>();
    source_->SetPlaysOnStart(false);
  }
  source_->SetSound(sound_);
  source_->SetVolume(volume_);
  source_->Play();
}

void SoundEvent::OnPaused() {
  source_->Pause();
}

void SoundEvent::OnResumed() {
  source_->Resume();
}

void SoundEvent::OnStopped() {
  if (source_) source_->Stop();
}

void CameraShot::OnTriggered() {
  for (const Ref<CameraDriver>& driver : Scenes::FindAll<CameraDriver>()) driver->Follow(this);
}

void CameraShot::Release() {
  // Another shot may have taken the driver over: with A from 0 to 3 and B from 2 to 5, the end of
  // A must leave B in place.
  for (const Ref<CameraDriver>& driver : Scenes::FindAll<CameraDriver>())
    if (driver->shot_ == this) driver->shot_ = nullptr;
}

// A shot may have begun before the driver was there.
void CameraDriver::OnStarted() {
  if (shot_) return;
  // If several shots are running, the last one found is kept.
  for (const Ref<CameraShot>& shot : Scenes::FindAll<CameraShot>())
    if (shot->IsRunning()) Follow(shot);
}

void CameraDriver::Follow(CameraShot* shot) {
  shot_ = shot;
  fromPosition_ = GetTransform().Position();
  fromRotation_ = GetTransform().Rotation();
  if (const Ref<Camera> camera = Get<Camera>()) fromFieldOfView_ = camera->FieldOfView();
}

void CameraDriver::OnLateStep() {
  if (!shot_ || !shot_->Actor()) return;
  const Transform& to = shot_->Actor()->GetTransform();
  // The blend starts from the pose stored in Follow, not from the current one, so it does not
  // compound from frame to frame. With a blend of 2 seconds and 1 elapsed the fraction is 0.5;
  // from 2 seconds on it stays 1 and the camera copies the actor, even a moving one.
  const float fraction =
      shot_->blend_ > 0 ? Eased(Ease::InOutSine, Clamp01(shot_->seconds_ / shot_->blend_)) : 1;
  GetTransform().SetPosition(Lerp(fromPosition_, to.Position(), fraction));
  GetTransform().SetRotation(Slerp(fromRotation_, to.Rotation(), fraction));
  if (const Ref<Camera> camera = Get<Camera>(); camera && shot_->fieldOfView_ > 0)
    camera->SetFieldOfView(Lerp(fromFieldOfView_, shot_->fieldOfView_, fraction));
}

void Describe(Class<ActivationEvent>& type) {
  type.Base<SequenceEvent>().Field<&ActivationEvent::staysActive_>("StaysActive");
}

void Describe(Class<AnimationEvent>& type) {
  type.Base<SequenceEvent>().Field<&AnimationEvent::state_>("State");
}

void Describe(Class<SoundEvent>& type) {
  type.Base<SequenceEvent>().Field<&SoundEvent::sound_>("Sound").Field<&SoundEvent::volume_>("Volume");
}

void Describe(Class<CameraShot>& type) {
  type.Base<SequenceEvent>()
      .Field<&CameraShot::fieldOfView_>("FieldOfView")
      .Field<&CameraShot::blend_>("Blend");
}

void Describe(Class<CameraDriver>& type) {
  type.Base<Behaviour>();
}

}  // namespace engine
