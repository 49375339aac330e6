#include "engine/ui/layout/LayoutPart.h"

#include <algorithm>
#include <utility>

#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Fitters.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/layout/PendingLayouts.h"

namespace engine {

// All at once: groups ask their children in turn, and a question for each size would double at every level.
LayoutSizes SizesOf(const RectTransform& rect, Axis axis) {
  LayoutSizes answer{0, 0, 0};
  int priorities[] = {INT32_MIN, INT32_MIN, INT32_MIN};
  const auto hear = [](float& size, int& heard, float told, int priority) {
    if (told < 0 || priority < heard) return;
    size = priority > heard ? told : std::max(size, told);
    heard = priority;
  };
  for (Component* component : rect.Owner()->Components()) {
    const auto* part = As<const LayoutPart>(component);
    if (!part || !component->IsActiveAndEnabled()) continue;
    const LayoutSizes told = part->SizesAlong(axis);
    const int priority = part->LayoutPriority();
    hear(answer.min, priorities[0], told.min, priority);
    hear(answer.preferred, priorities[1], told.preferred, priority);
    hear(answer.flexible, priorities[2], told.flexible, priority);
  }
  answer.preferred = std::max(answer.preferred, answer.min);
  return answer;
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

static bool IsArranging(const Transform& transform) {
  return Active<LayoutGroup>(transform) || Active<ContentFitter>(transform);
}

// First what lies outside, for that may change the room inside.
static void Arrange(RectTransform& rect, Axis axis) {
  auto* fitter = Active<ContentFitter>(rect);
  auto* group = Active<LayoutGroup>(rect);
  if (fitter) fitter->FitAlong(axis);
  if (group) group->Arrange(axis);
  if (!fitter && !group) return;
  for (Transform* child : rect.Children())
    if (auto* below = As<RectTransform>(child); below && child->Owner()->ActiveSelf()) Arrange(*below, axis);
}

void LayoutNow(RectTransform& rect) {
  Arrange(rect, Axis::Horizontal);
  Arrange(rect, Axis::Vertical);
}

bool LayoutMarked() {
  std::vector<RectTransform*> tops;
  for (const Ref<RectTransform>& each : std::exchange(marked, {})) {
    if (!each || !each->Owner()->ActiveInHierarchy()) continue;
    Transform* top = IsArranging(*each) ? each.Get() : nullptr;
    for (Transform* above = each->Parent(); above && IsArranging(*above); above = above->Parent())
      top = above;
    if (auto* rect = As<RectTransform>(top); rect && !std::ranges::count(tops, rect)) tops.push_back(rect);
  }
  for (RectTransform* top : tops) LayoutNow(*top);
  return !tops.empty();
}

}  // namespace engine
