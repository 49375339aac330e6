#pragma once

#include <optional>
#include <vector>

#include "engine/animation/Curve.h"
#include "engine/animation/Gradient.h"
#include "engine/core/Convert.h"
#include "engine/effects/ParticlePicture.h"

namespace engine {

// Each particle draws its own number from it.
struct FloatRange {
  FloatRange(float value = 0) : low(value), high(value) {}
  FloatRange(float low, float high) : low(low), high(high) {}

  float low, high;
};

// In a template: a number, or [low, high].
template <>
struct Convert<FloatRange> {
  static FloatRange From(const Value& value) {
    if (value.IsNumber()) return FromValue<float>(value);
    const auto ends = FromValue<Vector2>(value);
    return {ends.x, ends.y};
  }
  static Value To(const FloatRange& range) { return Vector2{range.low, range.high}; }
};

// What is authored of a particle system; all of it may be changed while the system plays. Lengths are in the
// object's own units, so that scaling the object scales the whole effect.
struct ParticleSettings {
  // Where particles start and which way they fly. A cone and a box point along the object's up axis; a circle
  // lies across it and sends them outwards from its rim.
  enum class Shape { Cone, Sphere, Hemisphere, Circle, Box };
  // A quad faces the camera, is stretched along its velocity, lies flat across the object's up axis, or
  // stands along that axis and turns about it to the camera.
  enum class Facing { Camera, Stretched, Flat, Upright };

  bool playsOnActivation = true;
  bool loops = true;
  bool prewarms = false;  // starts as if it had been playing for a particle's lifetime
  float delay = 0;
  float duration = 1;  // of the emission, or of one loop of it
  float simulationSpeed = 1;
  bool usesWorldSpace = false;  // particles stay behind when the object moves

  bool emits = true;
  float rate = 0;               // particles a second
  float rateOverDistance = 0;   // particles for each unit that the object moves
  std::vector<Vector2> bursts;  // (seconds into each loop, count)
  int maxParticles = 1000;

  Shape shape = Shape::Cone;
  float radius = 0;
  float angle = 15;  // between a cone's axis and its side
  Vector3 box = Vector3::One();

  FloatRange lifetime = 1;
  FloatRange speed = 1;
  FloatRange size = 1;
  FloatRange rotation;  // degrees
  FloatRange spin;      // degrees a second
  float speedFactor = 1, sizeFactor = 1;
  Color color = Color::White();
  std::optional<Color> otherColor;  // each particle gets a mix of the two

  float gravity = 0;     // acceleration downwards
  Vector3 wind;          // a further acceleration, along the world's axes
  float drag = 0;        // the velocity shrinks by the factor e^-drag a second
  float turbulence = 0;  // an acceleration that swirls
  // Factors over the lifetime, from 0 to 1.
  Curve sizeOverLife = Curve::Lines({{0, 1}});
  Gradient colorOverLife;

  Facing facing = Facing::Camera;
  float stretch = 0.1f;  // a stretched quad is longer by the way of so many seconds
  ParticlePicture picture = ParticlePicture::Glow;  // shown unless the material has a texture
  int sheetColumns = 1, sheetRows = 1;              // the texture's frames, from the upper left one on
  float sheetCycles = 1;  // runs through them in a lifetime; 0: each particle keeps a random frame
};

}  // namespace engine
