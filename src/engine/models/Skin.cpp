/*
 * Bends a mesh by blending bone matrices, and finds a box around the result. The constructor
 * gathers the rest vertices into a box for each bone that moves any, in that bone's space.
 * BoundsIn then needs only the pose and these boxes, while Bend visits every vertex.
 */
#include "engine/models/Skin.h"

#include "engine/core/Class.h"
#include "engine/graphics/Renderer.h"

namespace engine {

static void Include(std::optional<Bounds>& all, const Bounds& more) {
  if (all)
    all->Include(more);
  else
    all = more;
}

// boneBounds_ is sized through BoneCount(), so inverseBinds_ must be declared before it.
Skin::Skin(Mesh* mesh, std::vector<BoneWeights> weights, std::vector<Matrix4> inverseBinds)
    : mesh_(mesh),
      weights_(std::move(weights)),
      inverseBinds_(std::move(inverseBinds)),
      boneBounds_(BoneCount()) {
  for (size_t i = 0; i < weights_.size(); ++i)
    for (int k = 0; k < 4; ++k)
      if (const size_t bone = weights_[i].bones[k]; weights_[i].weights[k] > 0)
        Include(boneBounds_[bone], {inverseBinds_[bone].Point(mesh->Positions()[i]), {}});
}

void Skin::Bend(Pose pose, std::vector<Vector3>& positions, std::vector<Vector3>& normals) const {
  std::vector<Matrix4> moves(BoneCount());
  for (size_t bone = 0; bone < moves.size(); ++bone) moves[bone] = pose[bone] * inverseBinds_[bone];

  const std::vector<Vector3>& restPositions = mesh_->Positions();
  const std::vector<Vector3>& restNormals = mesh_->Normals();
  // A script may have changed the mesh.
  const size_t count = std::min({weights_.size(), restPositions.size(), restNormals.size()});
  positions.resize(count);
  normals.resize(count);
  for (size_t i = 0; i < count; ++i) {
    // Starts from zeros because weighted matrices are summed: moves by 4 and 0 along x with
    // weights 0.75 and 0.25 give 3.
    Matrix4 blend{{}};
    for (int k = 0; k < 4; ++k)
      if (const float weight = weights_[i].weights[k]; weight > 0) {
        const Matrix4& move = moves[weights_[i].bones[k]];
        for (int n = 0; n < 16; ++n) blend.m[n] += move.m[n] * weight;
      }
    positions[i] = blend.Point(restPositions[i]);
    normals[i] = blend.Direction(restNormals[i]);  // the shaders normalize it
  }
}

// A bent vertex is a weighted average of the places its bones would each put it, so it stays
// within the box around all of theirs.
Bounds Skin::BoundsIn(Pose pose) const {
  std::optional<Bounds> all;
  for (size_t bone = 0; bone < BoneCount(); ++bone)
    if (boneBounds_[bone]) Include(all, Transformed(pose[bone], *boneBounds_[bone]));
  return all.value_or(Bounds());
}

void Describe(Class<Skin>& type) {
  type.Property<&Skin::GetMesh>("Mesh");
}

}  // namespace engine
