#include "battle/replay/camera/CameraController.h"

#include "engine/core/Class.h"
#include "engine/input/Input.h"
#include "engine/scene/Transform.h"

void CameraController::OnLateStep() {
  constexpr float zoomPerWheelStep = -12.5f, nearest = 10, farthest = 350, glideRate = 6;
  constexpr float fullSpeedZoom = 275, degreesPerPixel = 0.25f, lowest = 0.1f, highest = 0.75f;
  constexpr int rightButton = 1, middleButton = 2;

  const engine::Input& input = engine::Input::Current();
  zoom = std::clamp(zoom + input.Wheel().y * zoomPerWheelStep, nearest, farthest);
  _glide(glideRate);
  GetTransform().SetForward(lockDirectionToTarget ? anchorPosition - GetTransform().Position()
                                                  : -anchorDirection);

  const bool pans = input.IsButtonHeld(rightButton), turns = input.IsButtonHeld(middleButton);
  if (!pans && !turns) return previousMousePosition.reset();
  const auto pixels = _drag(input.Pointer());
  if (!pixels) return;
  if (pans) _pan(*pixels, fullSpeedZoom);
  if (turns) _orbit(*pixels * degreesPerPixel, lowest, highest);
  lockDirectionToTarget = turns;
}

void Describe(engine::Class<CameraController>& type) {
  type.Base<AnchoredCamera>().Field<&CameraController::lockDirectionToTarget>();
}
