#pragma once

#include "render/camera/CA_Controller_Base.h"

// Moves the camera over the map of chapters, at a fixed angle. Drags are left to the touch camera.
class CA_Controller_Chapter : public CA_Controller_Base {
 public:
  using FocusCallback = engine::Callback<void(int32_t index)>;

  void SetLookDistance(float fDistance, bool bIgnoreRange) override;
  // The least and the greatest. Setting them goes to the middle.
  engine::Vector2 LookDistanceRange() const { return {m_fMinLookDistance, m_fMaxLookDistance}; }
  void SetLookDistanceRange(engine::Vector2 kRange);

  // ---- Moves. None of them changes the stored look distance.
  void LookAt(const engine::Vector3& kLookPosition, bool bFast) override;
  void CameraMoveTo(const engine::Vector3& kLookPosition, float fLookDistance, float fMoveTime);
  // Ignored during another move. The callback gets the index on arrival.
  void FocusGameObject(engine::SceneObject* kObject, FocusCallback kCallback, int32_t index, float fTime,
                       float fDistance);
  // Towards a square on the ground, given by its corner and width.
  void MoveCloseToPostion(const engine::Vector3& kPosition, float fWidth);

  // ---- Where the camera may be
  // The nearest position from which it looks at the map, within the margins.
  engine::Vector3 GetLegalPos(const engine::Vector3& kPosition);
  // Roughly the ground that is seen from a position, in the directions of the view.
  void GetCameraPos(const engine::Vector3& kPosition, float& minX, float& minY, float& maxX, float& maxY);
  bool IsLegalPos(const engine::Vector3& kPosition);

  // ---- Set by the scene
  engine::Ref<engine::Transform> m_kCenter;  // of the map
  engine::Vector3 m_kLookRotation;
  engine::Vector2 ModelSize;                                 // half of the map's width and depth
  engine::Vector4 Offset;                                    // the margins: far, near, right, left
  float m_fMinX = 0, m_fMinY = 0, m_fMaxX = 0, m_fMaxY = 0;  // the ground that may be seen
  float DistanceMin = 0, DistanceMax = 0;

 private:
  friend void Describe(engine::Class<CA_Controller_Chapter>& type);

  void OnStarted() override;
  void OnEnabled() override;
  void OnStep() override;
  bool HandlesDrags() const override { return false; }
  void OnMoveStop(const engine::DragGesture& kGesture) override { SetSpeed(kGesture); }
  void OnPinch(const engine::PinchGesture& kGesture) override;
  void _yield();  // the player takes over from a move

  // From the camera to what it looks at.
  engine::Vector3 _view() { return GetTransform().Forward() * CurrentLookDistance(); }
  engine::Tween& _moveTo(const engine::Vector3& kLookPosition, float fLookDistance, float fSeconds,
                         engine::Callback<void()> kArrived = {});
  // Whether a square on the ground lies across the screen's upper and right edges.
  static bool IsInCameraStop(const engine::Vector3& kPosition, float fWidth);
};
