#pragma once

#include "battle/replay/camera/AnchoredCamera.h"

// A camera for touches: one finger pans, two zoom and twist.
class CameraController_Battle_1 : public AnchoredCamera {
 private:
  void OnLateStep() override;

  engine::Vector3 tarAncPos, tarAncDir;  // they follow the anchor and its direction softly
  int lastFinger = 0;                    // the one that pans
};
void Describe(engine::Class<CameraController_Battle_1>& type);
