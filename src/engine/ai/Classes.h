#pragma once

namespace engine {

// Registers behaviour trees, steering and missiles.
void RegisterAiClasses();

}  // namespace engine
