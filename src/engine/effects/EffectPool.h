#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace engine {

// Hands out copies of templates and takes them back for the next use. Copies that wait are inactive children
// of its object, and end with it.
class EffectPool : public Component {
 public:
  // An active copy at that place in the world. All its objects get the message "OnSpawned".
  Ref<SceneObject> Spawn(SceneObject& original, const Vector3& position, const Quaternion& rotation = {},
                         Transform* parent = nullptr);
  // All its objects get the message "OnDespawned". False, and nothing happens, unless it is a copy in use.
  bool Despawn(SceneObject& copy);

 private:
  friend void Describe(Class<EffectPool>& type);

  struct Copy {
    Ref<SceneObject> object, original;
    bool isInUse;
  };

  std::vector<Copy> copies_;
};

}  // namespace engine
