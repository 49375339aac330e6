#pragma once

#include <optional>

#include "engine/effects/Ribbons.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Behaviour.h"

// Draws the line of its object forwards, up to the first thing in its way, which gets the message "OnHit".
// The line needs a material for its picture to be repeated, scrolled or animated.
class Gfx_Beam : public engine::Behaviour {
 public:
  // The notices of engine::EffectPool.
  void OnSpawned();
  void OnDespawned();

  void Raycast();
  // Shows the frames in turn, from the first one on.
  void Animate();
  void OnFrameStep();
  // Pushes the rigid body that it has hit, by that speed.
  void ApplyForce(float force);

 private:
  friend void Describe(engine::Class<Gfx_Beam>& type);

  void OnCreated() override;
  void OnStep() override;
  virtual void ShapeLine(engine::LineRenderer& line, float length) const;
  virtual bool SendsHits() const { return true; }

  engine::Material* LineMaterial() const;
  void ShowFrame(size_t frame);

  uint32_t layerMask = 0;  // a bit for each layer that stops it
  bool OneShot = false;    // aims when it is spawned, and not in each frame
  std::vector<engine::Held<engine::Texture>> BeamFrames;
  float FrameStep = 0;  // seconds
  float beamScale = 0;  // how often the picture repeats in 10 units
  float MaxBeamLength = 0;
  bool AnimateUV = false;
  float UVTime = 0;  // pictures that scroll by in a second
  engine::Ref<engine::Transform> rayImpact, rayMuzzle;

  engine::Ref<engine::LineRenderer> lineRenderer;
  std::optional<engine::RayHit> hitPoint;
  size_t frameNo = 0;  // the next one
  float initialBeamOffset = 0;
};

// A beam that rises a little at its start, and tells nobody that it has hit.
class Gfx_Beam_Parabolic : public Gfx_Beam {
  void ShapeLine(engine::LineRenderer& line, float length) const override;
  bool SendsHits() const override { return false; }
};
void Describe(engine::Class<Gfx_Beam_Parabolic>& type);
