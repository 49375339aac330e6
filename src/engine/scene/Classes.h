#pragma once

namespace engine {

// Registers the classes of scenes: objects, transforms, components.
void RegisterSceneClasses();

}  // namespace engine
