#pragma once

namespace engine {

// Destroys what was asked for with Destroy and is due; the frame loop calls it.
void DestroyDue();

}  // namespace engine
