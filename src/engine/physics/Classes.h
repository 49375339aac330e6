#pragma once

namespace engine {

// Registers the colliders.
void RegisterPhysicsClasses();

}  // namespace engine
