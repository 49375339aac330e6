#pragma once

#include "battle/replay/camera/AnchoredCamera.h"

// A camera for touches: one finger pans, two zoom and twist.
class CameraController_Battle_1 : public AnchoredCamera {
 private:
  void OnLateStep() override;
  float HandlerRotate();  // the degrees by which two fingers have turned in this frame

  engine::Vector3 tarAncPos, tarAncDir;  // they follow the anchor and its direction softly
  std::optional<float> lastAngle;
  int lastFinger = 0;  // the one that pans
};
void Describe(engine::Class<CameraController_Battle_1>& type);
