/*
 * Adds rectangles to a graphic's triangle lists, each as four vertices and six indices.
 */
#include "engine/ui/UiMesh.h"

namespace engine {

void UiMesh::AddQuad(std::span<const PaintVertex, 4> corners) {
  const auto first = static_cast<uint32_t>(vertices.size());
  vertices.insert(vertices.end(), corners.begin(), corners.end());
  // Two triangles share the diagonal from corner 0 to corner 2. Indices count from the vertices
  // already there: after 8 of them, the quad adds 8, 9, 10, 8, 10, 11.
  for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
}

void UiMesh::AddQuad(const Rect& area, const Rect& texture, uint32_t color) {
  const PaintVertex corners[] = {
      {{area.Left(), area.Bottom()}, {texture.Left(), texture.Bottom()}, color},
      {{area.Left(), area.Top()}, {texture.Left(), texture.Top()}, color},
      {{area.Right(), area.Top()}, {texture.Right(), texture.Top()}, color},
      {{area.Right(), area.Bottom()}, {texture.Right(), texture.Bottom()}, color},
  };
  AddQuad(corners);
}

}  // namespace engine
