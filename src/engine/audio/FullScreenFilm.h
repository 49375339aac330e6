#pragma once

#include <string>

namespace engine {

// Shows a film on the whole window, over black, and returns once it is over or a key, a finger or the mouse
// has cancelled it. Without a window, or when it can't be read, it returns at once.
void PlayFullScreenFilm(const std::string& address);

}  // namespace engine
