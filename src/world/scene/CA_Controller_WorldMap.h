#pragma once

#include "world/scene/CA_Controller_MapBase.h"

// Moves the camera over the small map, which shows the whole world.
class CA_Controller_WorldMap : public CA_Controller_MapBase {
 public:
  void Init() override;
  void LookAt(const engine::Vector3& kLookPosition, bool bFast) override;
  void SetLookDistanceRange(engine::Vector2 kRange) override;  // and goes to its far end
  void CameraEaseIn();

 private:
  friend void Describe(engine::Class<CA_Controller_WorldMap>& type);

  void OnDrag(const engine::DragGesture& kGesture) override;

  float m_fCameraFOV = 34.5f;
};
