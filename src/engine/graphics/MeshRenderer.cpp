/*
 * Keeps the list of enabled mesh renderers and remembers each one's world bounds until its pose,
 * mesh or mesh bounds change.
 */
#include "engine/graphics/MeshRenderer.h"

#include "engine/core/Class.h"
#include "engine/scene/Transform.h"

namespace engine {

static std::vector<MeshRenderer*> enabled;

const std::vector<MeshRenderer*>& MeshRenderer::All() {
  return enabled;
}
void MeshRenderer::OnEnabled() {
  place_ = enabled.size();
  enabled.push_back(this);
}
void MeshRenderer::OnDisabled() {
  // The last one fills the gap, so nothing else moves: without A, the list A B C becomes C B.
  enabled[place_] = enabled.back();
  enabled[place_]->place_ = place_;
  enabled.pop_back();
}

Bounds MeshRenderer::WorldBounds() const {
  const Mesh* mesh = mesh_;
  const Transform& pose = GetTransform();
  if (!mesh) return {pose.Position(), {}};
  // Different meshes can have equal bounds versions, so the mesh is compared too.
  if (!boundsOf_.SameTarget(mesh_.Reference()) || poseVersion_ != pose.Version() ||
      boundsVersion_ != mesh->BoundsVersion()) {
    worldBounds_ = Transformed(pose.ToWorld(), mesh->GetBounds());
    boundsOf_ = mesh_.Reference();
    poseVersion_ = pose.Version();
    boundsVersion_ = mesh->BoundsVersion();
  }
  return worldBounds_;
}

void Describe(Class<MeshRenderer>& type) {
  type.Base<Renderer>().Scriptable().Field<&MeshRenderer::mesh_>("Mesh");
}

}  // namespace engine
