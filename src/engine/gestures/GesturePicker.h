#pragma once

#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"

namespace engine {

// On a camera's object: gestures pick the colliders that this camera looks at. While no picker is enabled
// they pick nothing.
class GesturePicker : public Component {
 public:
  // The nearest object under a point of the screen, by the first picker that finds one.
  static Ref<SceneObject> Pick(Vector2 screenPoint);

 private:
  friend void Describe(Class<GesturePicker>& type);

  uint32_t layers_ = Physics::defaultLayers;
};

}  // namespace engine
