#pragma once

#include "engine/graphics/Mesh.h"
#include "engine/graphics/Renderer.h"

namespace engine {

// Shows a mesh, each of its sub-meshes with the material of that number.
class MeshRenderer : public Renderer {
 public:
  static const std::vector<MeshRenderer*>& All();  // enabled ones, in no order

  Mesh* GetMesh() const { return mesh_; }
  void SetMesh(Mesh* mesh) { mesh_ = mesh; }

  // For the drawing classes: each sub-mesh that has a material with a shader.
  template <class Visitor>
  void ForEachPart(const Visitor& visit) const {
    for (int i = 0; i < mesh_->SubMeshCount(); ++i)
      if (const Material* material = SharedMaterialAt(i); material && material->GetShader())
        visit(*material, i);
  }

  Bounds LocalBounds() const override { return mesh_ ? mesh_->GetBounds() : Bounds(); }
  Bounds WorldBounds() const override;

 private:
  friend void Describe(Class<MeshRenderer>& type);

  void OnEnabled() override;
  void OnDisabled() override;

  Held<Mesh> mesh_;
  size_t place_ = 0;  // among all

  // The bounds in the world, and what they were worked out from.
  mutable Bounds worldBounds_;
  mutable uint32_t poseVersion_ = 0, boundsVersion_ = 0;
  mutable Ref<Mesh> boundsOf_;
};

}  // namespace engine
