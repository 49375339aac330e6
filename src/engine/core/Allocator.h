#pragma once

namespace engine {

// Makes the C library keep freed memory for later use. The graphics driver frees its buffers after each
// frame; handing them back to the system every time makes a frame several times slower. To be called first in
// main().
void ConfigureAllocator();

// Hands that memory back to the system, as is worth it after a change of scene.
void ReturnFreedMemory();

}  // namespace engine
