#pragma once

#include <span>
#include <vector>

#include "engine/graphics/Painter.h"

namespace engine {

// The triangles of one graphic, in the space of its rectangle.
struct UiMesh {
  std::vector<PaintVertex> vertices;
  std::vector<uint32_t> indices;

  void Clear() {
    vertices.clear();
    indices.clear();
  }
  // Corners go around: bottom left, top left, top right, bottom right.
  void AddQuad(std::span<const PaintVertex, 4> corners);
  void AddQuad(const Rect& area, const Rect& textureArea, uint32_t color);
};

}  // namespace engine
