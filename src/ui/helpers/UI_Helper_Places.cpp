// Places on the screen, and scrolling to them.
#include <algorithm>

#include "engine/animation/Tweens.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/widgets/ScrollView.h"
#include "ui/helpers/UI_Helper.h"

using engine::Rect;
using engine::RectTransform;
using engine::ScrollView;
using engine::Vector2;
using engine::Vector3;

// ---------------------------------------------------------------- scrolling

// Makes the child the first one seen, and stops the list there.
static void ScrollTo(const engine::LineGroup* layout, int32_t index, float Vector2::* side,
                     float Vector3::* place, float direction) {
  const auto view = layout ? layout->Owner()->GetAbove<ScrollView>() : nullptr;
  if (!view) return;
  const auto& children = layout->GetRect().Children();
  float distance = 0;
  for (size_t i = 0; i < children.size(); ++i) {
    if (!children[i]->Owner()->ActiveInHierarchy()) continue;
    if (static_cast<int32_t>(i) == index) break;
    if (const RectTransform* area = children[i]->Owner()->GetRect()) distance += area->SizeDelta().*side;
    if (i + 1 < children.size()) distance += layout->Spacing();
  }
  const float longest = layout->GetRect().Size().*side - view->GetRect().Size().*side;
  Vector3 position = layout->GetRect().LocalPosition();
  position.*place = direction * std::min(distance, std::max(longest, 0.0f));
  layout->GetRect().SetLocalPosition(position);
  view->SetVelocity({});
}

void UI_Helper::SetVerticalLayoutPos(engine::VerticalGroup* layout, int32_t index) {
  ScrollTo(layout, index, &Vector2::y, &Vector3::y, 1);
}

void UI_Helper::SetHorizontalLayoutPos(engine::HorizontalGroup* layout, int32_t index) {
  ScrollTo(layout, index, &Vector2::x, &Vector3::x, -1);
}

void UI_Helper::CenterOnItem(ScrollView* scrollRect, RectTransform* target) {
  const auto viewport = scrollRect ? scrollRect->GetTransform().Child("Viewport") : nullptr;
  RectTransform* view = viewport ? viewport->Owner()->GetRect() : nullptr;
  if (!view || !target || !scrollRect->Content()) return;
  const auto place = [&](RectTransform* rect) {
    return scrollRect->GetTransform().ToLocal(GetWidgetWorldPoint(rect));
  };
  const Vector3 way = place(view) - place(target);
  const Vector2 spare = scrollRect->Content()->Size() - view->Size();
  // Along an axis with nothing to scroll it stays where it is.
  const auto goal = [](float position, float distance, float room) {
    return room > 0 ? engine::Clamp01(position - distance / room) : position;
  };
  const Vector2 from = scrollRect->Position();
  const engine::Ref<engine::Tween> glide =
      &engine::Tweens::Property<&ScrollView::Position, &ScrollView::SetPosition>(
          scrollRect, {goal(from.x, way.x, spare.x), goal(from.y, way.y, spare.y)}, 3);
  // The player may take the list from it.
  glide->OnStep({scrollRect, [=] {
                   if (scrollRect->IsTouched()) glide->Kill();
                 }});
  scrollRect->Wheeled.Add({glide, [=](Vector2) { glide->Kill(); }});
}

float UI_Helper::JumpToScrollRectChild(RectTransform* kContent, engine::Transform* kChild) {
  const auto* child = dynamic_cast<RectTransform*>(kChild);
  if (!kContent || !child) return 0;
  const auto height = static_cast<float>(engine::Screen::Current().Height());
  const float distance = std::max(300 - height - child->AnchoredPosition().y, 0.0f);
  return std::min(distance, kContent->SizeDelta().y - height);
}

// ---------------------------------------------------------------- places

Vector3 UI_Helper::GetItemPosition(bool bHorizontalOrVertical, int32_t iIndex, int32_t iRowNumber,
                                   int32_t iColumnNumber, Vector2 kStartPos, Vector2 kGap) {
  const bool alongRows = iColumnNumber < 1 || bHorizontalOrVertical;
  const int32_t ofLine = std::max(alongRows ? iRowNumber : iColumnNumber, 1);
  const auto line = static_cast<float>(iIndex / ofLine), place = static_cast<float>(iIndex % ofLine);
  return kStartPos + kGap * (alongRows ? Vector2{place, line} : Vector2{line, place});
}

Vector3 UI_Helper::GetWidgetWorldPoint(RectTransform* target) {
  return target ? target->ToWorld(target->Area().Center()) : Vector3();
}

Vector3 UI_Helper::GetWorldPointInWidget(RectTransform* target, const Vector3& worldPoint) {
  return target ? target->ToLocal(worldPoint) : worldPoint;
}

Rect UI_Helper::RectTransformToScreenSpace(RectTransform* transform) {
  if (!transform) return {};
  const Vector2 size = transform->Size() * static_cast<Vector2>(transform->WorldScale());
  const Vector3 middle = transform->Position();
  return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}

Rect UI_Helper::GetScreenCoordinates(RectTransform* uiElement) {
  const engine::Ref<engine::Camera> camera = Camera2D();
  if (!uiElement || !camera) return {};
  const auto corners = uiElement->Corners();
  const Vector3 low = camera->WorldToScreen(corners[0]), high = camera->WorldToScreen(corners[2]);
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

engine::Ref<engine::Camera> UI_Helper::Camera2D() {
  static engine::Ref<engine::Camera> camera;
  if (camera) return camera;
  const auto object = engine::Scenes::FindObject("2DUICamera");
  return camera = object ? object->Get<engine::Camera>() : nullptr;
}
