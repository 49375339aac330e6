#pragma once

#include "world/scene/CA_Controller_MapBase.h"

// Moves the camera over the world map, and tells the world manager where the player looks.
class CA_Controller_World : public CA_Controller_MapBase {
 public:
  using CA_Controller_Base::CanMove;

  void Init() override;
  // From the middle of the zoom's range. After a jump it holds that place for some frames.
  void LookAt(const engine::Vector3& kLookPosition, bool bFast) override;
  // They are only noted; what limits this camera is its move area.
  void SetMainCityCameraBound(float minX, float minY, float maxX, float maxY) {
    m_kMainCityBound = {minX, minY, maxX - minX, maxY - minY};
  }

  engine::Vector3 m_kBorderCameraScrollDir;  // it scrolls that way by itself
  engine::Rect m_kMainCityBound;

 private:
  friend void Describe(engine::Class<CA_Controller_World>& type);

  void OnCreated() override;
  void OnStep() override;
  void OnLateStep() override;

  bool CanMove(const engine::DragGesture& kGesture) override;
  void OnMove(const engine::DragGesture& kGesture) override;
  void OnMoveStop(const engine::DragGesture& kGesture) override;
  void OnPinch(const engine::PinchGesture& kGesture) override;
  void GlideCamera() override;

  float m_fCameraScrollSpeed = 0.1f;  // for each frame
  engine::Vector3 m_kLastPos;         // when the world manager was last told
  engine::Vector3 m_kTargetPos;
  int32_t m_iPinnedFrames = 0;  // for which it still holds that place
};
