#pragma once

namespace engine {

// Makes the components and enumerations of this folder known by name.
void RegisterEffectClasses();

}  // namespace engine
