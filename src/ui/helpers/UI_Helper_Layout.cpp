#include "engine/ui/layout/LayoutGroups.h"
#include "ui/helpers/UI_Helper.h"

void UI_Helper::ResetVerticalLayoutSize(engine::VerticalGroup* targetLayout, bool resetPosY) {
  engine::RectTransform* rect = targetLayout ? targetLayout->Owner()->GetRect() : nullptr;
  if (!rect) return;
  float height = targetLayout->Padding().y + targetLayout->Padding().w;
  const auto& children = rect->Children();
  for (const engine::Transform* child : children) {
    if (!child->Owner()->ActiveInHierarchy()) continue;
    if (const engine::RectTransform* area = child->Owner()->GetRect()) height += area->SizeDelta().y;
    if (child != children.back()) height += targetLayout->Spacing();
  }
  rect->SetSizeDelta({rect->SizeDelta().x, height});
  if (!resetPosY) return;
  engine::Vector3 position = rect->LocalPosition();
  position.y = 0;
  rect->SetLocalPosition(position);
}
