#pragma once

#include "engine/graphics/MeshRenderer.h"
#include "engine/models/Skin.h"

namespace engine {

// Shows a skin as its bones bend it. The processor bends it into a mesh of the renderer's own, but only when
// that is drawn and a bone has moved.
class SkinnedMeshRenderer : public MeshRenderer {
 public:
  Skin* GetSkin() const { return skin_; }
  void SetSkin(Skin* skin);
  // One for each of the skin's bones; the renderer's own transform stands in for a missing one.
  const std::vector<Ref<Transform>>& Bones() const { return bones_; }
  void SetBones(std::vector<Ref<Transform>> bones);

  // Brings GetMesh() up to date, for code that reads its vertices.
  void Bend();

  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override;

 private:
  friend void Describe(Class<SkinnedMeshRenderer>& type);

  const Transform& BoneAt(size_t index) const;
  // From each bone's space into the world, and from there on by the matrix.
  std::vector<Matrix4> Pose(const Matrix4& fromWorld) const;
  uint64_t PoseVersion() const;  // changes when a bone or the renderer has moved

  Held<Skin> skin_;
  std::vector<Ref<Transform>> bones_;
  std::optional<uint64_t> bentVersion_;
  mutable std::optional<uint64_t> skinBoundsVersion_;
  mutable Bounds skinBounds_;
};

}  // namespace engine
