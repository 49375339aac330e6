#pragma once

namespace engine {

// Describes the classes of this module, so that templates and scripts reach them.
void RegisterGestureClasses();

}  // namespace engine
