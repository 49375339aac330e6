#include "engine/ui/layout/LayoutPart.h"

#include <algorithm>
#include <utility>

#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Fitters.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/layout/PendingLayouts.h"

namespace engine {

static float Ask(const RectTransform& rect, float (LayoutPart::*size)(Axis) const, Axis axis) {
  float answer = 0;
  int priority = INT32_MIN;
  for (Component* component : rect.Owner()->Components()) {
    const auto* part = dynamic_cast<const LayoutPart*>(component);
    if (!part || !component->IsActiveAndEnabled() || part->LayoutPriority() < priority) continue;
    const float told = (part->*size)(axis);
    if (told < 0) continue;
    answer = part->LayoutPriority() > priority ? told : std::max(answer, told);
    priority = part->LayoutPriority();
  }
  return answer;
}

float MinSize(const RectTransform& rect, Axis axis) {
  return Ask(rect, &LayoutPart::MinSize, axis);
}
float PreferredSize(const RectTransform& rect, Axis axis) {
  return std::max(MinSize(rect, axis), Ask(rect, &LayoutPart::PreferredSize, axis));
}
float FlexibleSize(const RectTransform& rect, Axis axis) {
  return Ask(rect, &LayoutPart::FlexibleSize, axis);
}

// ---------------------------------------------------------------- the pass

static std::vector<Ref<RectTransform>> marked;

void MarkForLayout(RectTransform& rect) {
  marked.emplace_back(&rect);
}

template <class T>
static T* Active(const Transform& transform) {
  const Ref<T> found = transform.Owner()->Get<T>();
  return found && found->IsActiveAndEnabled() ? found.Get() : nullptr;
}

// First what lies outside, for that may change the room inside.
static void Arrange(RectTransform& rect, Axis axis) {
  auto* fitter = Active<ContentFitter>(rect);
  auto* group = Active<LayoutGroup>(rect);
  if (fitter) fitter->FitAlong(axis);
  if (group) group->Arrange(axis);
  if (!fitter && !group) return;
  for (Transform* child : rect.Children())
    if (auto* below = dynamic_cast<RectTransform*>(child); below && child->Owner()->ActiveSelf())
      Arrange(*below, axis);
}

void LayoutNow(RectTransform& rect) {
  Arrange(rect, Axis::Horizontal);
  Arrange(rect, Axis::Vertical);
}

bool LayoutMarked() {
  std::vector<RectTransform*> tops;
  for (const Ref<RectTransform>& each : std::exchange(marked, {})) {
    if (!each || !each->Owner()->ActiveInHierarchy()) continue;
    Transform* top = each.Get();
    while (top->Parent() && (Active<LayoutGroup>(*top->Parent()) || Active<ContentFitter>(*top->Parent())))
      top = top->Parent();
    if (auto* rect = dynamic_cast<RectTransform*>(top); rect && !std::ranges::count(tops, rect))
      tops.push_back(rect);
  }
  for (RectTransform* top : tops) LayoutNow(*top);
  return !tops.empty();
}

}  // namespace engine
