#include "engine/core/Allocator.h"

#include <malloc.h>

namespace engine {

void ConfigureAllocator() {
  mallopt(M_TRIM_THRESHOLD, 256 << 20);
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
}

}  // namespace engine
