#pragma once

#include "render/camera/CA_Controller_Base.h"

// Moves the camera over the map of chapters.
class CA_Controller_Chapter : public CA_Controller_Base {
 public:
  void CameraMoveTo(const engine::Vector3& kLookPosition, float lookDistance, float moveTime) {
    GlideTo(kLookPosition, lookDistance, moveTime);
  }

 private:
  friend void Describe(engine::Class<CA_Controller_Chapter>& type);

  bool HandlesDrags() const override { return false; }
};
