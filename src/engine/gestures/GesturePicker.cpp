#include "engine/gestures/GesturePicker.h"

#include "engine/core/Class.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/SceneObject.h"

namespace engine {

Ref<SceneObject> GesturePicker::Pick(Vector2 screenPoint) {
  for (const Camera* camera : Camera::All()) {
    const Ref<GesturePicker> picker = camera->Get<GesturePicker>();
    if (!picker || !picker->Enabled()) continue;
    if (const auto hit = Physics::Cast(camera->ScreenRay(screenPoint), Physics::unlimited, picker->layers_))
      return hit->object;
  }
  return {};
}

void Describe(Class<GesturePicker>& type) {
  type.Base<Component>().Field<&GesturePicker::layers_>("Layers");
}

}  // namespace engine
