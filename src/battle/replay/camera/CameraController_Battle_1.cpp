#include "battle/replay/camera/CameraController_Battle_1.h"

#include "engine/core/Class.h"
#include "engine/input/Input.h"
#include "engine/scene/Transform.h"

using engine::Input;

void CameraController_Battle_1::OnLateStep() {
  constexpr float zoomSpeed = 25, nearest = 50, farthest = 450, anchorRate = 6, directionRate = 10;
  constexpr float fullSpeedZoom = 1500, lowest = 0.1f, highest = 0.75f;

  zoom = std::clamp(zoom + HandlerScale() * zoomSpeed, nearest, farthest);
  tarAncPos = Approach(tarAncPos, anchorPosition, anchorRate);
  tarAncDir = Approach(tarAncDir, anchorDirection, directionRate);
  GetTransform().SetPosition(tarAncPos + tarAncDir * zoom);
  GetTransform().LookAt(tarAncPos);

  const Input& input = Input::Current();
  if (input.Touches().empty()) return previousMousePosition.reset();
  if (!input.FindTouch(lastFinger)) {  // another takes over, without a jump
    lastFinger = input.Touches().front().id;
    previousMousePosition.reset();
  }
  const auto pixels = _drag(input.FindTouch(lastFinger)->position);
  if (!pixels) return;
  if (const float twist = input.Twist(); twist != 0)
    _orbit({twist, 0}, lowest, highest);
  else
    _pan(*pixels, fullSpeedZoom);
}

void Describe(engine::Class<CameraController_Battle_1>& type) {
  type.Base<AnchoredCamera>();
}
