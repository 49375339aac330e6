#pragma once

namespace engine {

// The log, the clock, rays and bounds, which every script finds.
void RegisterScriptClasses();

}  // namespace engine
