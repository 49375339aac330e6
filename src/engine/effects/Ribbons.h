#pragma once

#include <deque>
#include <vector>

#include "engine/animation/Gradient.h"
#include "engine/effects/EffectRenderer.h"

namespace engine {

// A band through points. Width, gradient and the texture's u run from its start to its end; the material's
// texture scale and offset repeat and move the texture.
class Ribbon : public EffectRenderer {
 public:
  // In units of the world, whatever the object's scale.
  float StartWidth() const { return startWidth_; }
  void SetStartWidth(float width) { startWidth_ = width; }
  float EndWidth() const { return endWidth_; }
  void SetEndWidth(float width) { endWidth_ = width; }
  const Gradient& GetGradient() const { return gradient_; }
  void SetGradient(Gradient gradient) { gradient_ = std::move(gradient); }
  // It lies flat, like a road, or turns its face to the camera, like a beam.
  bool IsFlat() const { return isFlat_; }
  void SetFlat(bool flat) { isFlat_ = flat; }

  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override;
  void Paint(Painter& painter, const Camera& camera) override;

 private:
  friend void Describe(Class<Ribbon>& type);

  virtual std::vector<Vector3> WorldPoints() const = 0;

  float startWidth_ = 1, endWidth_ = 1;
  Gradient gradient_;
  bool isFlat_ = false;
};

// A ribbon through given points.
class LineRenderer : public Ribbon {
 public:
  const std::vector<Vector3>& Points() const { return points_; }
  void SetPoints(std::vector<Vector3> points) { points_ = std::move(points); }
  // Adds points at the origin if there are fewer.
  void SetPoint(int index, const Vector3& point);
  // Whether the points are the world's, or move with the object.
  bool UsesWorldSpace() const { return usesWorldSpace_; }
  void SetUsesWorldSpace(bool world) { usesWorldSpace_ = world; }

 private:
  friend void Describe(Class<LineRenderer>& type);

  std::vector<Vector3> WorldPoints() const override;

  std::vector<Vector3> points_{{0, 0, 0}, {0, 0, 1}};
  bool usesWorldSpace_ = false;
};

// A ribbon that starts at its object and ends where that was some time ago.
class TrailRenderer : public Ribbon {
 public:
  float Lifetime() const { return lifetime_; }  // of each point, in seconds
  void SetLifetime(float seconds) { lifetime_ = seconds; }
  // Forgets the way so far; call it after moving the object by a jump.
  void Clear() { points_.clear(); }

 private:
  friend void Describe(Class<TrailRenderer>& type);

  struct Point {
    Vector3 position;
    float age;
  };

  void OnEnabled() override { SetAdvancing(true); }
  void OnDisabled() override;
  void Advance(float seconds) override;
  std::vector<Vector3> WorldPoints() const override;

  float lifetime_ = 0.5f;
  float minDistance_ = 0.1f;  // between points
  std::deque<Point> points_;  // the newest first
};

}  // namespace engine
