#include "engine/graphics/Atmosphere.h"

namespace engine {

Atmosphere& Atmosphere::Current() {
  static Atmosphere atmosphere;
  return atmosphere;
}

}  // namespace engine
