#pragma once

namespace engine {

// Registers sequences, their tracks and events.
void RegisterTimelineClasses();

}  // namespace engine
