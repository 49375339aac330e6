/*
 * Raises a canvas six orders above its root at the start: 10 becomes 16. Objects without a canvas
 * are left alone.
 */
#include "render/RD_AutoSetChildCanvasLayer.h"

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

void RD_AutoSetChildCanvasLayer::OnStarted() {
  constexpr int ordersAboveRoot = 6;
  if (const auto canvas = Get<engine::Canvas>())
    canvas->SetSortingOrder(canvas->Root()->SortingOrder() + ordersAboveRoot);
}

void Describe(engine::Class<RD_AutoSetChildCanvasLayer>& type) {
  type.Base<engine::Behaviour>();
}
