#pragma once

#include "render/camera/CA_Controller_Base.h"

// What the cameras of the world map and of its overview share: a fixed angle, and an area to move in.
class CA_Controller_MapBase : public CA_Controller_Base {
 public:
  // To where the point is seen from that distance.
  void CameraMoveTo(const engine::Vector3& kLookPosition, float lookDistance, float moveTime);
  engine::Vector2 LookDistanceRange() const { return {m_fMinLookDistance, m_fMaxLookDistance}; }
  virtual void SetLookDistanceRange(engine::Vector2 kRange);

 protected:
  static constexpr float lookAtSeconds = 0.05f;

  // Turns the camera to its angle. The result is where it would see the point from that distance.
  engine::Vector3 _aim(const engine::Vector3& kLookPosition, float fDistance);
  engine::Vector3 _limited(const engine::Vector3& kPosition) const;  // to the area; the height stays
  void _moveTo(const engine::Vector3& kPosition, float fSeconds);
  // As far as the area allows. It ends a move that is under way.
  void _shift(const engine::Vector3& kStep);
  // Keeps the ground under the finger.
  void _follow(const engine::DragGesture& kGesture);

  engine::Vector3 m_kLookRotation;
  engine::Bounds m_kMoveArea;  // for the camera's own position

 private:
  friend void Describe(engine::Class<CA_Controller_MapBase>& type);
};
