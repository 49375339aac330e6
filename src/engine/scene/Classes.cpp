#include "engine/scene/Classes.h"

#include "engine/scene/SceneObject.h"

namespace engine {

void RegisterSceneClasses() {
  Register<SceneObject>("SceneObject");
  Register<Component>("Component");
  Register<Behaviour>("Behaviour");
  Register<Transform>("Transform");
  Register<RectTransform>("RectTransform");
}

}  // namespace engine
