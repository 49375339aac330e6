#pragma once

#include <span>
#include <vector>

#include "engine/graphics/Mesh.h"

namespace engine {

// A mesh reduced to few triangles, for when it is small on the screen. It is worked out once and then fits
// every pose of that mesh.
class Simplification {
 public:
  Simplification(const Mesh& mesh, size_t triangles);

  // The coarse mesh for these positions of the mesh's vertices: flat shaded, with the same sub-meshes.
  Held<Mesh> Apply(std::span<const Vector3> positions) const;

 private:
  // For each vertex of the coarse mesh:
  std::vector<int> sources_;  // the vertex of the full mesh that it lies on
  std::vector<Vector2> texturePoints_;
  std::vector<Color> colors_;

  std::vector<std::vector<int>> subMeshes_;
};

}  // namespace engine
