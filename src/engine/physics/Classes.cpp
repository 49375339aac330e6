/*
 * Registers the physics types one after another with Register(), the base Collider ahead of the
 * box and mesh shapes derived from it.
 */
#include "engine/physics/Classes.h"

#include "engine/core/Class.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Obstacle.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"

namespace engine {

void RegisterPhysicsClasses() {
  Register<RayHit>();
  Register<Physics>();
  Register<Collider>();
  Register<BoxCollider>();
  Register<MeshCollider>();
  Register<Obstacle>();
  Register<RigidBody>();
}

}  // namespace engine
