/*
 * Keeps the enabled renderers in an unordered list where each knows its place, so leaving needs no
 * search.
 */
#include "engine/graphics/PaintedRenderer.h"

#include "engine/scene/Transform.h"

namespace engine {

static std::vector<PaintedRenderer*> enabled;

const std::vector<PaintedRenderer*>& PaintedRenderer::All() {
  return enabled;
}
void PaintedRenderer::Enter() {
  place_ = enabled.size();
  enabled.push_back(this);
}
void PaintedRenderer::Leave() {
  // The last one fills the gap; the last itself is just removed.
  enabled[place_] = enabled.back();
  enabled[place_]->place_ = place_;
  enabled.pop_back();
}

Bounds PaintedRenderer::WorldBounds() const {
  return Transformed(GetTransform().ToWorld(), LocalBounds());
}

}  // namespace engine
