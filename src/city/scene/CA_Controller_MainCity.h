#pragma once

#include "render/camera/CA_Controller_Base.h"

// Moves the camera over the city.
class CA_Controller_MainCity : public CA_Controller_Base {
 public:
  void CameraMoveTo(const engine::Vector3& kLookPosition, float lookDistance, float moveTime) {
    GlideTo(kLookPosition, lookDistance, moveTime);
  }
  // Brings an object of that size into view.
  void MoveCloseToPostion(const engine::Vector3& point, int32_t width, int32_t height);

 private:
  friend void Describe(engine::Class<CA_Controller_MainCity>& type);
};
