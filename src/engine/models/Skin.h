#pragma once

#include <optional>
#include <span>

#include "engine/graphics/Mesh.h"
#include "engine/models/ModelFile.h"

namespace engine {

// A mesh, and how bones bend it. All copies of a model share it.
class Skin : public Asset {
 public:
  // The mesh has a normal and weights for each position, and the weights name only these bones.
  Skin(Mesh* mesh, std::vector<BoneWeights> weights, std::vector<Matrix4> inverseBinds);

  Mesh* GetMesh() const { return mesh_; }
  size_t BoneCount() const { return inverseBinds_.size(); }

  // A pose has a matrix for each bone, from the bone's space into the space that the results are wanted in.
  using Pose = std::span<const Matrix4>;
  void Bend(Pose pose, std::vector<Vector3>& positions, std::vector<Vector3>& normals) const;
  // A box around the bent mesh, found without bending it.
  Bounds BoundsIn(Pose pose) const;

 private:
  Held<Mesh> mesh_;
  std::vector<BoneWeights> weights_;
  std::vector<Matrix4> inverseBinds_;
  std::vector<std::optional<Bounds>> boneBounds_;  // in each bone's space, around the vertices that it moves
};
void Describe(Class<Skin>& type);

}  // namespace engine
