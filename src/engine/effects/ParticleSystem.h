#pragma once

#include <random>
#include <vector>

#include "engine/effects/EffectRenderer.h"
#include "engine/effects/ParticleSettings.h"

namespace engine {

// Emits, moves and draws particles, on game time. It is its own renderer. Switching it or its object off
// stops and clears it.
class ParticleSystem : public EffectRenderer, public ParticleSettings {
 public:
  // With children these reach the systems on all active objects below, too.
  // Starts the emission from its beginning, unless that is running. Live particles stay.
  void Play(bool withChildren = true);
  // Ends the emission; live particles go on to the end of their lives.
  void Stop(bool withChildren = true);
  // Removes the live particles.
  void Clear(bool withChildren = true);

  // While it emits, or waits to, or has live particles.
  bool IsPlaying() const { return isEmitting_ || !particles_.empty(); }
  int ParticleCount() const { return static_cast<int>(particles_.size()); }

  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override;
  void Paint(Painter& painter, const Camera& camera) override;

 private:
  friend void Describe(Class<ParticleSystem>& type);

  // In the world's space or in the object's, as usesWorldSpace says.
  struct Particle {
    Vector3 position, velocity;
    float age, agePerSecond;  // age runs from 0 to 1
    float size;
    float rotation, spin;  // radians
    float seed;            // from 0 to 1
    Color color;
  };

  void OnEnabled() override;
  void OnDisabled() override;
  void Advance(float seconds) override;

  void ForEachSystem(bool withChildren, void (ParticleSystem::*operation)());
  void StartEmission();
  void StopEmission() { isEmitting_ = false; }
  void RemoveParticles() { particles_.clear(); }

  void Simulate(float seconds);
  void Move(std::span<Particle> particles, float seconds) const;
  void Emit(float seconds);
  void Spawn(float count, float seconds, const Vector3& way);
  Ray StartInShape();
  void UpdateBounds();
  float Random(FloatRange range = {0, 1});
  float Scale() const;  // of the object

  std::vector<Particle> particles_;  // the oldest first
  Bounds bounds_;                    // in the particles' space
  bool isEmitting_ = false;
  bool isStarting_ = false;  // until the first frame after Play
  float time_ = 0;           // into the loop; negative during the delay
  float owed_ = 0;           // the fraction of a particle that the rates have added up to
  Vector3 lastPosition_;
  // Its own, so that what is on the screen doesn't change the numbers that the game draws.
  std::minstd_rand random_{static_cast<uint32_t>(InstanceId()) * 2'654'435'761u};
};

}  // namespace engine
