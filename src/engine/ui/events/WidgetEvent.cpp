/*
 * Runs a call bound by name: it looks up the operation on the target and, for a scene object, on
 * its components, and calls it on each one that has it, not just the first.
 */
#include "engine/ui/events/WidgetEvent.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void LayoutCall::Run(const Value& told) const {
  if (!target) return;
  const Value& given = argument.IsNone() ? told : argument;
  // A list of its own, so a call that adds or removes components does not disturb the loop.
  std::vector<Ref<Object>> receivers{target};
  if (const auto* object = dynamic_cast<SceneObject*>(target.Get()))
    receivers.insert(receivers.end(), object->Components().begin(), object->Components().end());

  bool isKnown = false;
  for (const Ref<Object>& receiver : receivers) {
    // An earlier call may have destroyed this receiver.
    const ClassInfo* type = receiver ? ClassInfo::Of(*receiver) : nullptr;
    const ClassInfo::Method* method = type ? type->FindMethod(operation, given) : nullptr;
    if (!method) continue;
    isKnown = true;
    method->call(receiver.Get(), given);
  }
  if (!isKnown && target) Log::Error("Nothing on " + target->Label() + " has the operation " + operation);
}

void Describe(Class<LayoutCall>& type) {
  type.Field<&LayoutCall::target>().Field<&LayoutCall::operation>().Field<&LayoutCall::argument>();
}

}  // namespace engine
