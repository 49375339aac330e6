#include "battle/classic/camera/Rts_CameraColor.h"

#include "engine/core/Class.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/ScreenEffects.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "util/UT_Helper.h"

using engine::Camera;

void Rts_CameraColor::OnStarted() {
  const Camera& own = *Get<Camera>();
  highLightCamera = &engine::SceneObject::New("highLightCamera", &GetTransform()).Add<Camera>();
  highLightCamera->CopyFrom(own);
  highLightCamera->SetOrder(own.Order() + 1);
  highLightCamera->SetLayers(1u << engine::Layers::Find("Units").value());
  highLightCamera->SetClear(Camera::Clear::Depth);
}

void Rts_CameraColor::SetSaturation(float value) {
  const float grey = std::clamp(value, 0.1f, 1.0f);
  engine::ScreenEffects& effects = *Get<engine::ScreenEffects>();
  effects.SetColorFilter({grey, grey, grey, grey});
  effects.SetUsesColorFilter(value < 1);
}

void Rts_CameraColor::SetObjectHighLightState(engine::SceneObject* go, bool state) {
  if (highLightCamera) highLightCamera->SetFieldOfView(Get<Camera>()->FieldOfView());
  UT_Helper::SetLayer(go, state ? "Units" : "Default");
}

void Describe(engine::Class<Rts_CameraColor>& type) {
  type.Base<engine::Behaviour>();
}
