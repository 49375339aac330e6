/*
 * Plays one sound at a time through a Voice, which Play makes anew and Stop drops. Whether the
 * sound is over is reckoned from the real clock, not asked of the voice. While there is a voice,
 * each late step either updates its volume and direction through Place or, when the sound must
 * have ended, stops it.
 */
#include "engine/audio/AudioSource.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void AudioSource::SetSound(Sound* sound) {
  // The voice was made from the former sound's buffer.
  Stop();
  sound_ = sound;
}

void AudioSource::SetVolume(float volume) {
  volume_ = Clamp01(volume);
  Place();
}

void AudioSource::SetLoops(bool loops) {
  loops_ = loops;
  if (voice_) voice_->SetLoops(loops);
}

void AudioSource::SetDistances(float least, float greatest) {
  leastDistance_ = least;
  // Heard from the next late step on, as Place isn't called here.
  greatestDistance_ = greatest;
}

void AudioSource::OnEnabled() {
  if (playsOnStart_) Play();
}

void AudioSource::Play() {
  Stop();
  if (!sound_ || !IsActiveAndEnabled()) return;
  voice_ = std::make_unique<Voice>(sound_->Buffer(), loops_);
  time_ = Clock::Real();
  Place();  // first, or the start would be heard at full volume
  voice_->Play();
}

void AudioSource::Pause() {
  if (!IsPlaying()) return;
  isPaused_ = true;
  // Turns a start time into a played length, and Resume turns it back: started at 10 and paused at
  // 12, time_ is 2; resumed at 50, it is 48, as if the sound had started then.
  time_ = Clock::Real() - time_;
  voice_->Pause();
}

void AudioSource::Resume() {
  if (!isPaused_) return;
  isPaused_ = false;
  time_ = Clock::Real() - time_;
  voice_->Play();
}

void AudioSource::Stop() {
  voice_ = nullptr;
  isPaused_ = false;
}

bool AudioSource::IsPlaying() const {
  return voice_ && !isPaused_ && sound_ && (loops_ || Clock::Real() - time_ < sound_->Length());
}

float AudioSource::HeardVolume() const {
  const Ref<Camera> listener = Camera::Main();
  if (!isSpatial_ || !listener) return volume_;
  const float distance = Distance(listener->GetTransform().Position(), GetTransform().Position());
  const float range = greatestDistance_ - leastDistance_;
  // Without a range there is nothing to fade over, and the division below would fail.
  if (range <= 0) return distance <= leastDistance_ ? volume_ : 0;
  // With distances 10 and 20, a camera 15 away hears half the volume; nearer than 10 the quotient
  // exceeds 1 and is clamped.
  return volume_ * Clamp01((greatestDistance_ - distance) / range);
}

void AudioSource::OnLateStep() {
  if (!voice_) return;
  constexpr float latency = 0.5f;  // the card may still have some of it to play
  // A paused or looping sound stays however much time has passed.
  if (sound_ && (loops_ || isPaused_ || Clock::Real() - time_ <= sound_->Length() + latency)) return Place();
  Stop();
  if (destroyWhenDone_) Destroy(Owner());
}

void AudioSource::Place() {
  if (!voice_) return;
  voice_->SetVolume(HeardVolume());
  const Ref<Camera> listener = Camera::Main();
  // The inverse rotation turns the offset in the world into one along the camera's own axes.
  if (isSpatial_ && listener)
    voice_->SetDirection(listener->GetTransform().Rotation().Inverse() *
                         (GetTransform().Position() - listener->GetTransform().Position()));
}

void AudioSource::PlayAt(Sound* sound, const Vector3& position, float volume) {
  if (!sound) return;
  SceneObject& object = SceneObject::New(sound->Name());
  object.GetTransform().SetPosition(position);
  AudioSource& source = object.Add<AudioSource>();
  source.SetSound(sound);
  source.SetVolume(volume);
  source.SetSpatial(true);
  // Comes after volume and spatial were set, since Play places the voice by them before it starts.
  source.Play();
  source.destroyWhenDone_ = true;
}

void Describe(Class<AudioSource>& type) {
  using A = AudioSource;
  type.Base<Behaviour>()
      .Field<&A::GetSound, &A::SetSound>("Sound")
      .Field<&A::Volume, &A::SetVolume>()
      .Field<&A::Loops, &A::SetLoops>()
      .Field<&A::PlaysOnStart, &A::SetPlaysOnStart>()
      .Field<&A::IsSpatial, &A::SetSpatial>()
      .Field<&A::leastDistance_>("LeastDistance")
      .Field<&A::greatestDistance_>("GreatestDistance")
      .Property<&A::IsPlaying>()
      .Method<&A::Play>()
      .Method<&A::Pause>()
      .Method<&A::Resume>()
      .Method<&A::Stop>();
}

}  // namespace engine
