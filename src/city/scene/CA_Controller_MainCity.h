#pragma once

#include "render/camera/CA_Controller_Base.h"

// Moves the camera over the city. It always looks from the same direction.
//
// Two areas bound the player's drags: what is seen must stay within a rectangle along the screen's axes,
// which a table gives; and the point looked at must stay near the city's centre object, if the scene names
// one.
class CA_Controller_MainCity : public CA_Controller_Base {
 public:
  static engine::Ref<CA_Controller_MainCity> OfGame();  // null when the game has none

  void Init() override;

  void LookAt(const engine::Vector3& kLookPosition, bool bFast) override;
  // The stored look distance stays as it is.
  void CameraMoveTo(const engine::Vector3& kLookPosition, float lookDistance, float moveTime);
  void CameraMoveTCurrent(const engine::Vector3& kLookPosition, float moveTime);
  // Brings an object of that size into view, if it is near the screen's edge. The player waits meanwhile.
  void MoveCloseToPostion(const engine::Vector3& point, int32_t width, int32_t height);
  // Whether it needs no such move, and whether the move may end. They take half of its size.
  bool IsInCameraStartMove(const engine::Vector3& point, int32_t w, int32_t h) const;
  bool IsInCameraStop(const engine::Vector3& point, int32_t w, int32_t h) const;

  // The ground that is seen from a position, along the screen's axes.
  void GetCameraPos(const engine::Vector3& position, float& minX, float& minY, float& maxX, float& maxY);
  bool IsLegalPos(const engine::Vector3& position) { return _overshoot(position) == 0; }
  void SetCameraOldBounds(float minX, float minY, float maxX, float maxY);
  // The nearest position that looks at a point near enough to the centre object.
  engine::Vector3 GetLegalPos(const engine::Vector3& position);

  engine::Vector2 LookDistanceRange() const { return {m_fMinLookDistance, m_fMaxLookDistance}; }
  void SetLookDistanceRange(engine::Vector2 range);  // and goes to its middle
  // A step towards a pitch that grows with the distance.
  void UpdateAngle();
  void DebugCameraPos();

  using CA_Controller_Base::CanMove;

 private:
  friend void Describe(engine::Class<CA_Controller_MainCity>& type);

  void OnStep() override;
  bool CanMove(const engine::DragGesture& kGesture) override;
  void OnMove(const engine::DragGesture& kGesture) override;
  void OnMoveStop(const engine::DragGesture& kGesture) override;
  void GlideCamera() override;

  void _readViewBounds();
  void _setUpTouchCamera();
  float _overshoot(const engine::Vector3& position);  // of the view beyond its rectangle
  engine::Vector3 _shifted(engine::Vector2 distance);
  // The position from which the point is seen. It also puts the rotation right.
  engine::Vector3 _viewpointOf(const engine::Vector3& point, float lookDistance);
  void _endCloseMove();

  engine::Ref<engine::Transform> m_kCenter;
  float m_fMinX = 0, m_fMinY = 0, m_fMaxX = 0, m_fMaxY = 0;  // the rectangle for the view
  // In fractions of the screen: where a move towards an object ends, and where none is needed.
  float m_fBuildingPosTop = 0, m_fBuildingPosBottom = 0, m_fBuildingPosLeft = 0, m_fBuildingPosRight = 0;
  float m_fStartBuildingPosTop = 0, m_fStartBuildingPosBottom = 0;
  float m_fStartBuildingPosLeft = 0, m_fStartBuildingPosRight = 0;
  float CamZoomMin = 85, CamZoomMax = 155;
  engine::Vector2 CitySize{75, 60};        // half the area around the centre object
  engine::Vector4 Offset{15, 10, 17, 50};  // taken off it at +z, -z, +x and -x
};
