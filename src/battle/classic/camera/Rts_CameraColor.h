#pragma once

#include "engine/scene/Behaviour.h"

namespace engine {
class Camera;
}

// Dims its camera's picture through the ScreenEffects beside it. A second camera draws the highlighted
// objects on top, undimmed.
class Rts_CameraColor : public engine::Behaviour {
 public:
  static engine::Ref<Rts_CameraColor> Instance() { return ins; }

  void SetSaturation(float value);  // the brightness, from 0.1 to 1
  void SetObjectHighLightState(engine::SceneObject* go, bool state);

 private:
  void OnCreated() override { ins = this; }
  void OnStarted() override;

  static inline engine::Ref<Rts_CameraColor> ins;
  engine::Ref<engine::Camera> highLightCamera;
};
void Describe(engine::Class<Rts_CameraColor>& type);
