#pragma once

#include <memory>

#include "engine/ecs/EntitySystem.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"

// The records that make an entity visible, and the system that draws them.
namespace engine {

class SceneObject;

struct Position {
  Vector3 value;
};
struct Rotation {
  Quaternion value;
};
struct Scale {
  Vector3 value = Vector3::One();
};

// What many entities look like.
struct EntityLook {
  // That of the first mesh renderer on or below an object or template; null when there is none.
  static std::shared_ptr<EntityLook> Of(const SceneObject& object);

  // The mesh to show at a coordinate from 0 to 1, of which each clip has an equal band.
  Mesh* MeshAt(float coordinate) const;

  Held<Mesh> mesh;
  std::vector<Held<Material>> materials;       // one for each sub-mesh
  std::vector<std::vector<Held<Mesh>>> clips;  // their frames, shown in place of the mesh
  int layer = 0;
  bool castsShadows = false;
  bool receivesShadows = false;
};

// With a Position it draws the entity; Rotation, Scale and MaterialValue count where it has them.
struct EntityRenderer {
  std::shared_ptr<const EntityLook> look;  // null: nothing
};

// Four numbers of an entity's own. The last is the coordinate in the clips of its look.
struct MaterialValue {
  Vector4 value;
};

// Every world steps one after its other systems.
class EntityDrawing : public EntitySystem {
 private:
  void OnStep() override;
  void OnStopped() override { batches_.clear(); }

  struct Batch {
    const EntityLook* look;
    Mesh* mesh;
    std::vector<Matrix4> places;
  };

  Selection<const Position, const EntityRenderer> shown_{this};
  std::vector<Batch> batches_;  // kept for their memory
};

}  // namespace engine
