#include "engine/core/Allocator.h"

#include <malloc.h>

namespace engine {

void ConfigureAllocator() {
  mallopt(M_TRIM_THRESHOLD, 256 << 20);
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  mallopt(M_ARENA_MAX, 2);  // else each thread keeps as much as the largest picture that it has decoded
}

void ReturnFreedMemory() {
  malloc_trim(0);
}

}  // namespace engine
