#pragma once

namespace engine {

// Makes the components, assets and enumerations of this folder known by name.
void RegisterGraphicsClasses();

}  // namespace engine
