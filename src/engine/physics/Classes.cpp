#include "engine/physics/Classes.h"

#include "engine/physics/Collider.h"

namespace engine {

void RegisterPhysicsClasses() {
  Register<Collider>("Collider");
  Register<BoxCollider>("BoxCollider");
  Register<MeshCollider>("MeshCollider");
}

}  // namespace engine
