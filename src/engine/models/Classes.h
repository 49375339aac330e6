#pragma once

namespace engine {

// Registers the asset kind "model" and the components that show models.
void RegisterModelClasses();

}  // namespace engine
