#pragma once

#include "engine/animation/Curve.h"
#include "engine/scene/Behaviour.h"

// A camera above the ground. Keys, the mouse and fingers change where it wants to be, and it glides there.
// One number, the scroll value, tells its height, pitch and field of view.
class RtsCamera : public engine::Behaviour {
 public:
  // The one that was made last. The other static operations act on it.
  static engine::Ref<RtsCamera> GetInstantiated() { return self; }
  // Either ends the other. Both need allowFollow.
  static void Follow(engine::Transform* target);
  static void LockFixedPoint(engine::Transform* pos);  // takes its position and rotation
  static void CancelFollow() { self->followingTarget = nullptr; }
  static void UnlockFixedPoint() { self->fixedPoint = nullptr; }
  static engine::Ref<engine::Transform> GetFollowingTarget() { return self->followingTarget; }
  static engine::Ref<engine::Transform> GetFixedPoint() { return self->fixedPoint; }

  // Each `true` starts another reader of that input. The mouse is read only after such a call.
  void KeyboardControl(bool enable);
  void MouseControl(bool enable);
  void TouchControl(bool enable);

  void Move(const engine::Vector3& dir, float offset);  // so far along the ground, within the bound
  void Rotate(float dir) { wantYAngle += dir; }
  void Scroll(float value);
  static float WrapAngle(float a);  // to -180 ... 180
  // As far along the view as the camera is above that height.
  engine::Vector3 ScreenPointToWorldPoint(engine::Vector2 screenPoint, float groundHigh) const;
  // Where there is no ground, the last point that was found.
  engine::Vector3 ScreenPointToGroundPoint(engine::Vector2 screenPoint);

  // By the scroll value, from 0 to 1.
  engine::Curve scrollXAngle{{{0, 27}, {1, 65}}};
  engine::Curve scrollHigh{{{0, 30}, {1, 70}}};
  engine::Curve scrollFov{{{0, 65}, {1, 110}}};
  float scrollValue = 0.4f;
  // It stays behind the wanted position by this factor of its height, or of distMin if that is more.
  float distOffset = 0, distMin = 0;
  float moveSpeed = 5, rotSpeed = 5;  // of the glide
  int32_t groundLayer = 0;
  engine::Rect bound{-1000, -1000, 2000, 2000};  // x and z
  engine::Ref<engine::Transform> followingTarget, fixedPoint;
  bool allowFollow = false;
  bool unlockWhenMove = false;

  bool keyBoardControl = false, mouseControl = true, touchControl = true;
  bool m_bEnabled = true;  // for the mouse and fingers
  bool bEnabledRotate = true;
  float scrollOffset = 2, moveOffset = 0.2f, rotOffset = 4;                  // for the mouse and keys
  float touchScrollOffset = 2, touchMoveOffset = 60, touchRotateOffset = 2;  // for fingers

 private:
  void OnCreated() override;
  void OnStarted() override;

  // Tasks run after all steps of a frame, so they see what RtsTouchHandler has read in it.
  engine::Task _eachFrame(void (RtsCamera::*step)(), bool RtsCamera::* asLongAs);
  void _place();
  void _readKeys();
  void _readMouse();
  void _readTouches();

  static inline engine::Ref<RtsCamera> self;
  engine::Vector3 wantPos;
  float wantYAngle = 0, wantXAngle = 0, wantFov = 0;
  engine::Vector2 mousePosition;
  engine::Vector3 lastReturnedPoint;
};
void Describe(engine::Class<RtsCamera>& type);
