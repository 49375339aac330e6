/*
 * Keeps a bent copy of a skin's mesh in step with the bones. SetSkin hooks Bend to the drawing of
 * that copy. Bend and WorldBounds each remember the PoseVersion they last worked for and skip the
 * work while it is unchanged; a new skin or new bones clear both memories.
 */
#include "engine/models/SkinnedMeshRenderer.h"

#include "engine/core/Class.h"
#include "engine/scene/Transform.h"

namespace engine {

void SkinnedMeshRenderer::SetSkin(Skin* skin) {
  skin_ = skin;
  bentVersion_ = skinBoundsVersion_ = std::nullopt;
  if (!skin || !skin->GetMesh()) return SetMesh(nullptr);
  // The skin's mesh is shared, so bending must write to a copy.
  const Held<Mesh> bent = skin->GetMesh()->Copy();
  bent->MarkChanging();
  bent->SetBeforeDrawing({this, [this] { Bend(); }});
  SetMesh(bent);
}

void SkinnedMeshRenderer::SetBones(std::vector<Ref<Transform>> bones) {
  bones_ = std::move(bones);
  bentVersion_ = skinBoundsVersion_ = std::nullopt;
}

const Transform& SkinnedMeshRenderer::BoneAt(size_t index) const {
  return index < bones_.size() && bones_[index] ? *bones_[index] : GetTransform();
}

std::vector<Matrix4> SkinnedMeshRenderer::Pose(const Matrix4& fromWorld) const {
  std::vector<Matrix4> pose(skin_->BoneCount());
  for (size_t i = 0; i < pose.size(); ++i) pose[i] = fromWorld * BoneAt(i).ToWorld();
  return pose;
}

// A sum is enough because versions count up: 5, 2 and 7 give 14, and one more change gives 15.
uint64_t SkinnedMeshRenderer::PoseVersion() const {
  uint64_t sum = 0;
  const auto add = [&](const Transform& transform) {
    transform.ToWorld();  // a transform counts its next change only once its matrix was read
    sum += transform.Version();
  };
  add(GetTransform());
  for (size_t i = 0; i < bones_.size(); ++i) add(BoneAt(i));
  return sum;
}

void SkinnedMeshRenderer::Bend() {
  if (!skin_ || !skin_->GetMesh() || !GetMesh()) return;
  const uint64_t version = PoseVersion();
  // An empty bentVersion_ equals no version, so the first call after a reset always bends.
  if (std::exchange(bentVersion_, version) == version) return;
  std::vector<Vector3> positions, normals;
  // The inverse brings the pose from the world into the renderer's own space, so moving the
  // renderer alone also calls for a new bend.
  skin_->Bend(Pose(GetTransform().ToWorld().Inverse()), positions, normals);
  GetMesh()->SetPositions(std::move(positions));
  GetMesh()->SetNormals(std::move(normals));
}

Bounds SkinnedMeshRenderer::LocalBounds() const {
  return skin_ ? skin_->BoundsIn(Pose(GetTransform().ToWorld().Inverse())) : Bounds();
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
  if (!skin_) return {GetTransform().Position(), {}};
  const uint64_t version = PoseVersion();
  if (std::exchange(skinBoundsVersion_, version) != version) skinBounds_ = skin_->BoundsIn(Pose({}));
  return skinBounds_;
}

void Describe(Class<SkinnedMeshRenderer>& type) {
  using T = SkinnedMeshRenderer;
  type.Base<MeshRenderer>().Field<&T::GetSkin, &T::SetSkin>("Skin").Field<&T::Bones, &T::SetBones>();
}

}  // namespace engine
