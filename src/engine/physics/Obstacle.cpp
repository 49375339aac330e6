/*
 * Describes Obstacle by its base class alone, without fields of its own.
 */
#include "engine/physics/Obstacle.h"

#include "engine/core/Class.h"

namespace engine {

void Describe(Class<Obstacle>& type) {
  type.Base<Component>();
}

}  // namespace engine
