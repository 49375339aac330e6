#pragma once

#include <memory>

#include "engine/audio/Sound.h"
#include "engine/scene/Behaviour.h"

namespace engine {

// Plays a sound, in real time. Stops when its object becomes inactive.
class AudioSource : public Behaviour {
 public:
  Sound* GetSound() const { return sound_; }
  void SetSound(Sound* sound);  // ends the former one
  float Volume() const { return volume_; }
  void SetVolume(float volume);
  bool Loops() const { return loops_; }
  void SetLoops(bool loops);
  // Whether it starts to play whenever the object becomes active.
  bool PlaysOnStart() const { return playsOnStart_; }
  void SetPlaysOnStart(bool plays) { playsOnStart_ = plays; }

  // A spatial one is loudest up to the least distance from the main camera and silent from the greatest on.
  bool IsSpatial() const { return isSpatial_; }
  void SetSpatial(bool spatial) { isSpatial_ = spatial; }
  float LeastDistance() const { return leastDistance_; }
  float GreatestDistance() const { return greatestDistance_; }
  void SetDistances(float least, float greatest);

  void Play();  // from the start
  void Pause();
  void Resume();
  void Stop();
  bool IsPlaying() const;

  // The volume after attenuation by distance.
  float HeardVolume() const;

  // Plays a sound once at a position in the world.
  static void PlayAt(Sound* sound, const Vector3& position, float volume = 1);

 private:
  friend void Describe(Class<AudioSource>& type);

  void OnEnabled() override;
  void OnDisabled() override { Stop(); }
  void OnLateStep() override;
  void Place();  // updates the voice's volume and direction

  Held<Sound> sound_;
  float volume_ = 1;
  bool loops_ = false;
  bool playsOnStart_ = true;
  bool isSpatial_ = false;
  float leastDistance_ = 1;
  float greatestDistance_ = 500;

  std::unique_ptr<Voice> voice_;  // while it plays or is paused
  bool isPaused_ = false;
  bool destroyWhenDone_ = false;  // with its object
  double time_ = 0;               // real time of its start; while paused, how far it is
};

}  // namespace engine
