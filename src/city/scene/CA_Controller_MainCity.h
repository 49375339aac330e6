#pragma once

#include "render/camera/CA_Controller_Base.h"

// Moves the camera over the city.
class CA_Controller_MainCity : public CA_Controller_Base {
 public:
  void CameraMoveTo(const engine::Vector3& kLookPosition, float lookDistance, float moveTime) {
    GlideTo(kLookPosition, lookDistance, moveTime);
  }

 private:
  friend void Describe(engine::Class<CA_Controller_MainCity>& type);
};
