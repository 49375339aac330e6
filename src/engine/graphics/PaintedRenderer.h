#pragma once

#include <vector>

#include "engine/graphics/Painter.h"
#include "engine/graphics/Renderer.h"

namespace engine {

// A renderer that gives its triangles to the painter anew for each camera: sprites, texts, particles, lines.
// It is drawn among the transparent things, at the depth of its object, and casts no shadows.
class PaintedRenderer : public Renderer {
 public:
  static const std::vector<PaintedRenderer*>& All();  // enabled ones, in no order

  Bounds WorldBounds() const override;

  // Called only for cameras that see it.
  virtual void Paint(Painter& painter, const Camera& camera) = 0;

 private:
  void Enter() override;
  void Leave() override;

  size_t place_ = 0;  // among all
};

}  // namespace engine
