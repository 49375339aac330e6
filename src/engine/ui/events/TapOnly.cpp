#include "engine/ui/events/TapOnly.h"

#include "engine/core/Class.h"

namespace engine {

void Describe(Class<TapOnly>& type) {
  type.Base<Component>();
}

}  // namespace engine
