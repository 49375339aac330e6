#pragma once

#include <span>
#include <vector>

#include "engine/graphics/MeshRenderer.h"
#include "engine/scene/Behaviour.h"

namespace engine {

struct MeshPiece {
  const Mesh* mesh;
  int subMesh = 0;
  Matrix4 matrix;         // from the piece's space into the result's
  int resultSubMesh = 0;  // where its triangles go
};

// Replaces the contents of a mesh by the pieces.
void CombineMeshes(std::span<const MeshPiece> pieces, Mesh& result);

// Draws many mesh renderers as one mesh on its own object, with a sub-mesh for each of their materials. The
// result follows sources that move, are hidden or get other materials, at the price of merging anew.
class MeshCombiner : public Behaviour {
 public:
  // A source's own renderer is off from Add until it is removed or the combiner is destroyed.
  void Add(MeshRenderer& source);
  void Remove(MeshRenderer& source);
  void Clear();
  // Merges the sources now; otherwise changes show after this frame's late steps.
  void Apply();

 private:
  friend void Describe(Class<MeshCombiner>& type);

  struct Source {
    Ref<MeshRenderer> renderer;
    uint32_t poseVersion = 0;  // when it was merged
    bool wasActive = false;
    std::vector<Held<Material>> materials{};

    bool IsStale() const;
  };

  void OnLateStep() override;
  void OnDestroyed() override { Clear(); }

  std::vector<Source> sources_;
  bool isChanged_ = false;
  uint32_t poseVersion_ = 0;
  Held<Mesh> mesh_ = MakeAsset<Mesh>();
};

}  // namespace engine
