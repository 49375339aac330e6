/*
 * Ties parts to the tree of their canvas: switching one on or off raises a shared counter, by
 * which each tree notices that it must collect again.
 */
#include "engine/ui/UiPart.h"

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiTree.h"
#include "engine/ui/layout/LayoutPart.h"

namespace engine {

// Starts above the 0 that a new tree has seen, so its first check collects.
uint32_t uiChanges = 1;

Canvas* UiPart::GetCanvas() const {
  return Owner()->GetAbove<Canvas>();
}

bool UiPart::GroupsAllowUse() const {
  for (const Transform* each = &GetTransform(); each; each = each->Parent()) {
    const Ref<CanvasGroup> group = each->Owner()->Get<CanvasGroup>();
    if (!group || !group->Enabled()) continue;
    if (!group->IsInteractable()) return false;
    // Asked after the group's own setting, so a group that ignores its parents can still forbid
    // use itself.
    if (group->IgnoresParents()) return true;
  }
  return true;
}

void UiPart::Enter() {
  Behaviour::Enter();
  ++uiChanges;
  // NaN equals no size, so the next look reports a resize even if the size is the old one.
  seenSize_.x = std::numeric_limits<float>::quiet_NaN();
}

void UiPart::Leave() {
  ++uiChanges;
  Behaviour::Leave();
}

void Describe(Class<UiPart>& type) {
  type.Base<Behaviour>()
      .Scriptable()
      .Property<&UiPart::GetCanvas>("Canvas")
      .Method<[](UiPart& part) { LayoutNow(part.GetRect()); }>("LayoutNow");
}

}  // namespace engine
