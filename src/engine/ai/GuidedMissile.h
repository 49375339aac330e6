#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Flies forwards and turns towards its target. Near that, or at the end of its life, it destroys its object.
class GuidedMissile : public Behaviour {
 public:
  Ref<Transform> target;  // none: straight on
  float speed = 20;
  float turnRate = 180;  // degrees a second
  float fuseDistance = 1;
  float lifetime = 10;
  Ref<SceneObject> explosion;  // a template, of which a copy stays behind

 private:
  void OnStep() override;

  float age_ = 0;
};
void Describe(Class<GuidedMissile>& type);

}  // namespace engine
