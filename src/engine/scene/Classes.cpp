#include "engine/scene/Classes.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/WidgetEvent.h"

namespace engine {

void RegisterSceneClasses() {
  Register<SceneObject>("SceneObject");
  Register<Component>("Component");
  Register<Behaviour>("Behaviour");
  Register<Transform>("Transform");
  Register<RectTransform>("RectTransform");
  Register<BoundCall>("BoundCall");
}

}  // namespace engine
