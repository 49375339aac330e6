#pragma once

#include "engine/gestures/Gestures.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/Behaviour.h"

namespace engine {
class TouchCamera;
class TouchInput;
class Tween;
}  // namespace engine

// What all cameras share that the player drags and pinches: the zoom, the glide after a drag, the bounds.
// Subclasses say what a drag and a glide do. It adds a touch camera and a touch input to its object where
// the scene has none.
class CA_Controller_Base : public engine::Behaviour {
 public:
  // Runs whenever the component is enabled.
  virtual void Init();

  // Whether the player may drag and pinch.
  bool CanMove();
  void EnableMove() { _setMovable(true); }
  void DisableMove() { _setMovable(false); }
  void SetDragThreshold(float fScreenFraction);
  bool IsMoving();  // by a drag

  virtual void LookAt(const engine::Vector3& /*kLookPosition*/, bool /*bFast*/) {}
  virtual engine::Vector3 GetLookAtPoint();
  // As of the last step.
  virtual engine::Vector3 GetRecordLookAtPoint() { return m_kLookAtPoint; }
  void recordCameraLookAtPoint() { m_kLookAtPoint = GetLookAtPoint(); }

  // The touch camera's zoom. Writing it moves nothing; SetLookDistance does.
  float CurrentLookDistance();
  void SetCurrentLookDistance(float fDistance);
  // Moves along the view to that distance from the ground at height 0.
  virtual void SetLookDistance(float fDistance, bool bIgnoreRange);
  // The opening zoom, from the farthest distance to the middle one. The player waits meanwhile.
  virtual void StartZoom();
  // Without bReset they wait for the next Init.
  virtual void SetCameraBounds(float fMinX, float fMinY, float fMaxX, float fMaxY, bool bReset);

  engine::Ref<engine::TouchCamera> MoveController();
  engine::Ref<engine::TouchInput> TouchController();
  engine::Ref<engine::Camera> CachedCamera() const { return m_kCamera; }
  const engine::Vector3& CachedPosition() const { return m_kCachedPosition; }
  const engine::Vector3& CachedForward() const { return m_kCachedForward; }

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnStep() override;

  // False leaves the drags to the touch camera, which then moves the camera by itself.
  virtual bool HandlesDrags() const { return true; }
  virtual void OnDrag(const engine::DragGesture& kGesture);
  virtual void OnPinch(const engine::PinchGesture& kGesture);
  // Asked at the start of a drag; only after a yes do OnMove and OnMoveStop hear of it.
  virtual bool CanMove(const engine::DragGesture&) { return false; }
  virtual void OnMove(const engine::DragGesture&) {}
  virtual void OnMoveStop(const engine::DragGesture&) {}

  // Starts the glide at the speed at which a drag has ended.
  virtual void SetSpeed(const engine::DragGesture& kGesture);
  void _glide(engine::Vector2 kSpeed);  // as fast as is allowed at most
  // For each frame of the glide: slows it, and calls GlideCamera or ends it.
  virtual void UpdateSpeed();
  virtual void GlideCamera() {}
  void _stop();  // the glide, and a move that is under way

  // ---- Set by the scene or by the subclass
  float m_fDragSpeed = 0;
  float m_fMoveMaxSpeed = 0;   // of the glide, on each axis
  float m_fdSpeedDamping = 0;  // the speed lost in a second
  float m_fMoveMinSpeed = 0;   // the glide ends there
  float m_fZoomSpeed = 0;      // distance for each pixel of a pinch
  float m_fMoveFactor = 0;     // glide speed for each pixel of the last movement
  float m_fMinLookDistance = 0, m_fMaxLookDistance = 0;
  engine::Ref<engine::Camera> m_kCamera;

  engine::Vector2 m_fCurSpeed;
  bool m_bGlide = false;
  bool m_bMoving = false;    // a subclass's own move is under way
  bool m_bCanMoving = true;  // the present drag may move the camera
  engine::Vector3 m_kLookAtPoint;
  engine::Vector3 m_kCachedPosition, m_kCachedForward;  // kept by subclasses
  engine::Ref<engine::Tween> m_kZoomTweener;

 private:
  friend void Describe(engine::Class<CA_Controller_Base>& type);

  void Enter() override;
  float _distanceToGround();  // along the view, at height 0
  void _slowDown(float fSeconds);
  void _setMovable(bool bMovable);
  void _turnWheel(float fSteps);
  engine::Tween& _tweenLookDistance(float fFrom, float fTo, float fSeconds);

  engine::Ref<engine::TouchCamera> m_kMoveController;
  engine::Ref<engine::TouchInput> m_kTouchController;
  engine::Vector2 m_kBoundMin, m_kBoundMax;
  bool m_bNeedResetBound = false;
  float m_fZoomGoal = 0;  // of the tweener
};
