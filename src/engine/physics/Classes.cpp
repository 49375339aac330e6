#include "engine/physics/Classes.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Obstacle.h"

namespace engine {

void Describe(Class<Obstacle>& type) {
  type.Base<Component>();
}

void RegisterPhysicsClasses() {
  Register<Collider>("Collider");
  Register<BoxCollider>("BoxCollider");
  Register<MeshCollider>("MeshCollider");
  Register<Obstacle>("Obstacle");
}

}  // namespace engine
