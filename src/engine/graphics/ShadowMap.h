#pragma once

#include <span>

#include "engine/core/Math.h"
#include "engine/graphics/GraphicsMemory.h"

namespace engine {

class Camera;
class Light;
struct DrawItem;
struct Lighting;

// The depth of the world as the sun sees it. Each camera has its own, which is kept from frame to frame until
// its box, the sun or a caster changes.
class ShadowMap {
 public:
  // Brings it up to date for what the camera sees within these bounds, and enters it in the lighting.
  void Update(const Light& sun, const Camera& camera, const Bounds& seen, int resolution, Lighting& lighting);
  // Shaders look it up from now on. It is empty if it had another resolution.
  void Bind(int resolution);
  // Replaces its contents; it must be bound.
  void Draw(std::span<const DrawItem> casters, const Matrix4& toClip);

  // How often it was drawn.
  int Redraws() const { return redraws_; }

 private:
  void Fit(const Bounds& needed, int resolution);

  GraphicsMemory texture_{GraphicsMemory::Kind::Texture};
  GraphicsMemory frame_{GraphicsMemory::Kind::FrameBuffer};
  int resolution_ = 0;
  Bounds box_;           // what it covers, in the light's space
  size_t contents_ = 0;  // a hash of what it was drawn from
  int redraws_ = 0;
};

}  // namespace engine
