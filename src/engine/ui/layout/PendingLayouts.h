#pragma once

namespace engine {

// Arranges what was marked since the last call; false when there was nothing.
bool LayoutMarked();

}  // namespace engine
