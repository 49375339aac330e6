/*
 * Registers the five classes of scenes, each base ahead of the classes derived from it, as with
 * Transform before RectTransform.
 */
#include "engine/scene/Classes.h"

#include "engine/core/Class.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/Component.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace engine {

void RegisterSceneClasses() {
  Register<SceneObject>();
  Register<Component>();
  Register<Behaviour>();
  Register<Transform>();
  Register<RectTransform>();
}

}  // namespace engine
