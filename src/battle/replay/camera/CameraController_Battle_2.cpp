#include "battle/replay/camera/CameraController_Battle_2.h"

#include "battle/replay/DeveloperKeys.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"

void CameraController_Battle_2::OnCreated() {
  camera = Get<engine::Camera>();
}

void CameraController_Battle_2::OnEnabled() {
  anchorDirection = {0.2049f, 0.65f, -0.7318f};
  zoom = 750;
}

void CameraController_Battle_2::OnStep() {
  if (IsDeveloperKeyPressed('z')) DoShakeCamera(100);
}

void CameraController_Battle_2::OnLateStep() {
  constexpr float zoomSpeed = 40, glideRate = 10, degreesPerPixel = 0.2f, lowest = 0.2f, highest = 0.65f;
  zoom = std::min(std::max(zoom + HandlerScale() * zoomSpeed, zoomRange.x), zoomRange.y);
  _glide(glideRate);
  GetTransform().LookAt(anchorPosition);
  if (IsShake) _shake();

  const engine::Input& input = engine::Input::Current();
  if (input.Touches().size() != 1)
    previousMousePosition.reset();
  else if (const auto pixels = _drag(input.Touches().front().position))
    _orbit(*pixels * degreesPerPixel, lowest, highest);
}

void CameraController_Battle_2::DoShakeCamera(float distanceToCamera) {
  if (std::exchange(IsShake, true)) return;
  shakePower = engine::Clamp01(1 - distanceToCamera / MaxShakeDistance) * shakeValue;
  shakeTime = 0;
}

// The offset is never taken back: gliding pulls the camera home.
void CameraController_Battle_2::_shake() {
  shakeTime += engine::Clock::Delta();
  if (shakeTime >= MaxShakeTime) {
    IsShake = shakeTime < MaxShakeTime + ShakeWaitTime;
    return;
  }
  const float fraction = shakeTime / MaxShakeTime;
  const engine::Vector3 offset(shakeCurveX.At(fraction), shakeCurveY.At(fraction), 0);
  GetTransform().SetPosition(GetTransform().Position() + offset * shakePower);
}

void Describe(engine::Class<CameraController_Battle_2>& type) {
  using T = CameraController_Battle_2;
  type.Base<AnchoredCamera>()
      .Field<&T::zoomRange>()
      .Field<&T::shakeValue>()
      .Field<&T::MaxShakeTime>()
      .Field<&T::ShakeWaitTime>()
      .Field<&T::shakeCurveX>()
      .Field<&T::shakeCurveY>();
}
