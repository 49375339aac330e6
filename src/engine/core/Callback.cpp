#include "engine/core/Callback.h"

#include <atomic>

namespace engine {

// Numbers of closures never meet addresses, which leave the highest bit clear.
uint64_t detail::NextClosureNumber() {
  static std::atomic<uint64_t> last = uint64_t{1} << 63;
  return ++last;
}

}  // namespace engine
