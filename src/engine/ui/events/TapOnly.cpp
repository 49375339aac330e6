/*
 * Flags its widget's node as tap-only, which TapMap takes as floating over the world.
 */
#include "engine/ui/events/TapOnly.h"

#include "engine/core/Class.h"
#include "engine/ui/UiTree.h"

namespace engine {

void TapOnly::Join(UiNode& node) {
  node.isTapOnly = true;
}

void Describe(Class<TapOnly>& type) {
  type.Base<UiPart>();
}

}  // namespace engine
