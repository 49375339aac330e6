#pragma once

#include "engine/graphics/Camera.h"
#include "engine/scene/SceneObject.h"

// The camera through which a replayed battle is watched.
class CameraController_Battle_2 : public engine::Behaviour {
 public:
  // For an explosion so far away.
  void DoShakeCamera(float /*distanceToCamera*/) { IsShake = true; }

  engine::Ref<engine::Camera> camera;
  bool IsShake = false;

 private:
  void OnCreated() override { camera = Get<engine::Camera>(); }
};
