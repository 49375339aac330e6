#pragma once

#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace engine {

// A shape from a Wavefront OBJ text, turned to the axes used here. Its materials part it into sub-meshes.
struct ObjFile {
  // Throws std::runtime_error for a damaged text.
  explicit ObjFile(std::string_view text);

  std::vector<Vector3> positions, normals;  // normals and texture points: as many as positions, or none
  std::vector<Vector2> texturePoints;
  std::vector<std::vector<int>> subMeshes;  // three indices for each triangle
};

}  // namespace engine
