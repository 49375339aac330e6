#pragma once

#include "battle/replay/camera/AnchoredCamera.h"

// A camera for the mouse: the wheel zooms, the right button pans and the middle one turns.
class CameraController : public AnchoredCamera {
 public:
  bool lockDirectionToTarget = false;  // it keeps the anchor in the middle while it glides

 private:
  void OnLateStep() override;
};
void Describe(engine::Class<CameraController>& type);
