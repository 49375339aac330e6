/*
 * Gives an object and what lies below it a number for what a tap there stands for, and counts a
 * change of the interface whenever such a component comes or goes.
 */
#include "engine/ui/events/TapMeaning.h"

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiTree.h"

namespace engine {

void TapMeaning::Set(SceneObject& object, const std::string& meaning) {
  Ref<TapMeaning> present = object.Get<TapMeaning>();
  if (!present) present = &object.Add<TapMeaning>();
  // Equal texts give equal numbers, so a row made anew keeps its meaning. An empty text gives 0,
  // which Of passes over on its way up.
  present->number_ = meaning.empty() ? 0 : std::hash<std::string>()(meaning);
}

size_t TapMeaning::Of(const SceneObject& object) {
  for (const Transform* each = &object.GetTransform(); each; each = each->Parent())
    if (const Ref<TapMeaning> found = each->Owner()->Get<TapMeaning>(); found && found->number_ != 0)
      return found->number_;
  return 0;
}

// The canvas's tree refers to it.
void TapMeaning::OnCreated() {
  ++uiChanges;
}
void TapMeaning::OnDestroyed() {
  ++uiChanges;
}

void Describe(Class<TapMeaning>& type) {
  type.Base<Component>().Scriptable().Static<&TapMeaning::Set>();
}

}  // namespace engine
