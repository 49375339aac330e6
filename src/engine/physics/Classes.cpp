#include "engine/physics/Classes.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Obstacle.h"
#include "engine/physics/Physics.h"

namespace engine {

void Describe(Class<Obstacle>& type) {
  type.Base<Component>();
}

static void Describe(Class<RayHit>& type) {
  type.Field<&RayHit::point>("point")
      .Field<&RayHit::normal>("normal")
      .Field<&RayHit::distance>("distance")
      .Field<&RayHit::object>("object")
      .Field<&RayHit::collider>("collider");
}

static void Describe(Class<Physics>& type) {
  using Length = std::optional<float>;
  using Layers = std::optional<uint32_t>;
  type.Static<[](const Ray& ray, Length length, Layers layers) {
        return Physics::Cast(ray, length.value_or(Physics::unlimited),
                             layers.value_or(Physics::defaultLayers));
      }>("Cast")
      .Static<[](const Ray& ray, Length length, Layers layers) {
        return Physics::CastAll(ray, length.value_or(Physics::unlimited),
                                layers.value_or(Physics::defaultLayers));
      }>("CastAll");
}

void RegisterPhysicsClasses() {
  Register<RayHit>("RayHit");
  Register<Physics>("Physics");
  Register<Collider>("Collider");
  Register<BoxCollider>("BoxCollider");
  Register<MeshCollider>("MeshCollider");
  Register<Obstacle>("Obstacle");
}

}  // namespace engine
