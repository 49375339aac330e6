#include "battle/classic/camera/RtsCamera.h"

#include "battle/classic/camera/RtsTouchHandler.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/gestures/GestureRecognizer.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "util/CommonUtil.h"

using engine::Camera;
using engine::Input;
using engine::Quaternion;
using engine::Transform;
using engine::Vector2;
using engine::Vector3;

void RtsCamera::OnCreated() {
  self = this;
  m_bEnabled = true;
}

void RtsCamera::OnStarted() {
  const Vector3 angles = GetTransform().Angles();
  wantPos = GetTransform().Position();
  wantYAngle = WrapAngle(angles.y);
  Scroll(0);
  Get<Camera>()->SetFieldOfView(wantFov);
  GetTransform().SetAngles({wantXAngle, angles.y, angles.z});
  RunTask(_eachFrame(&RtsCamera::_place, nullptr));
  KeyboardControl(keyBoardControl);
  TouchControl(touchControl);
}

engine::Task RtsCamera::_eachFrame(void (RtsCamera::*step)(), bool RtsCamera::* asLongAs) {
  while (!asLongAs || this->*asLongAs) {
    (this->*step)();
    co_await engine::NextFrame();
  }
}

void RtsCamera::KeyboardControl(bool enable) {
  keyBoardControl = enable;
  RunTask(_eachFrame(&RtsCamera::_readKeys, &RtsCamera::keyBoardControl));
}

void RtsCamera::MouseControl(bool enable) {
  mouseControl = enable;
  RunTask(_eachFrame(&RtsCamera::_readMouse, &RtsCamera::mouseControl));
}

void RtsCamera::TouchControl(bool enable) {
  touchControl = enable;
  RunTask(_eachFrame(&RtsCamera::_readTouches, &RtsCamera::touchControl));
}

// ---- Where it wants to be

void RtsCamera::Follow(Transform* target) {
  if (!self->allowFollow) return;
  self->fixedPoint = nullptr;
  self->followingTarget = target;
}

void RtsCamera::LockFixedPoint(Transform* pos) {
  if (!self->allowFollow) return;
  self->followingTarget = nullptr;
  self->fixedPoint = pos;
  self->wantPos = {pos->Position().x, self->wantPos.y, pos->Position().z};
}

void RtsCamera::Move(const Vector3& dir, float offset) {
  const Vector3 way = Vector3(dir.x, 0, dir.z).Normalized() * offset;
  if (unlockWhenMove && way != Vector3()) followingTarget = fixedPoint = nullptr;
  wantPos.x = std::min(std::max(wantPos.x + way.x, bound.Left()), bound.Right());
  wantPos.z = std::min(std::max(wantPos.z + way.z, bound.Bottom()), bound.Top());
}

void RtsCamera::Scroll(float value) {
  scrollValue = engine::Clamp01(scrollValue + value);
  wantPos.y = scrollHigh.At(scrollValue);
  wantXAngle = scrollXAngle.At(scrollValue);
  wantFov = scrollFov.At(scrollValue);
}

float RtsCamera::WrapAngle(float a) {
  return std::remainder(a, 360.0f);
}

void RtsCamera::_place() {
  Transform& pose = GetTransform();
  const float turn = rotSpeed * engine::Clock::Delta();
  const float move = engine::Clamp01(moveSpeed * engine::Clock::Delta());
  const auto keepAbove = [this](const Vector3& point) { wantPos = {point.x, wantPos.y, point.z}; };
  if (fixedPoint) {
    pose.SetRotation(Slerp(pose.Rotation(), fixedPoint->Rotation(), turn));
    pose.SetPosition(Lerp(pose.Position(), fixedPoint->Position(), move));
    return keepAbove(pose.Position());
  }
  const Quaternion wanted = Quaternion::Euler({wantXAngle, wantYAngle, 0});
  pose.SetRotation(Slerp(pose.Rotation(), wanted, turn));
  const engine::Screen& screen = engine::Screen::Current();
  const Vector2 middle{static_cast<float>(screen.Width() / 2), static_cast<float>(screen.Height() / 2)};
  const float distance = std::max(Distance(pose.Position(), ScreenPointToWorldPoint(middle, 0)), distMin);
  const Vector3 ahead = wanted * Vector3(0, 0, distOffset * distance);
  if (followingTarget) keepAbove(followingTarget->Position());
  pose.SetPosition(Lerp(pose.Position(), wantPos - Vector3(ahead.x, 0, ahead.z), move));
  Camera& camera = *Get<Camera>();
  camera.SetFieldOfView(engine::Lerp(camera.FieldOfView(), wantFov, 0.1f));
}

// ---- Input

void RtsCamera::_readKeys() {
  const auto isHeld = [](char key) { return Input::Current().IsHeld(static_cast<engine::Key>(key)); };
  const Vector2 way = CommonUtil::GetMoveInput() * moveOffset;
  // Even a move by nothing would end within the bound, and a target may lie outside.
  if (way.y != 0) Move(GetTransform().Forward(), way.y);
  if (way.x != 0) Move(GetTransform().Right(), way.x);
  if (isHeld('q')) Rotate(moveOffset);
  if (isHeld('e')) Rotate(-moveOffset);
}

void RtsCamera::_readMouse() {
  constexpr float axisScale = 0.1f;  // for a pixel, and for a step of the wheel
  if (!m_bEnabled || engine::GestureRecognizer::Instance().IsForUi()) return;
  const Input& input = Input::Current();
  if (input.IsButtonHeld(1) || input.IsButtonHeld(2)) {
    if (bEnabledRotate) Rotate(input.PointerMovement().x * axisScale * rotOffset);
    return;
  }
  if (input.IsButtonPressed(0)) mousePosition = input.Pointer();
  if (input.IsButtonHeld(0)) {
    const Vector2 pixels = input.Pointer() - std::exchange(mousePosition, input.Pointer());
    Move(-GetTransform().Forward(), pixels.y * moveOffset);
    Move(-GetTransform().Right(), pixels.x * moveOffset);
  }
  Scroll(input.Wheel().y * axisScale * scrollOffset);
}

void RtsCamera::_readTouches() {
  if (!m_bEnabled) return;
  if (const Vector2 drag = RtsTouchHandler::currentDragValue(); drag != Vector2()) {
    Move(CommonUtil::GetRotatV(GetTransform().Angles().y), touchMoveOffset * drag.y);
    Move(GetTransform().Right(), touchMoveOffset * drag.x);
  }
  Scroll(RtsTouchHandler::currentScaleValue() * touchScrollOffset);
  if (bEnabledRotate) Rotate(RtsTouchHandler::currentRotateValue() * touchRotateOffset);
}

Vector3 RtsCamera::ScreenPointToWorldPoint(Vector2 screenPoint, float groundHigh) const {
  return Get<Camera>()->ScreenToWorld(
      {screenPoint.x, screenPoint.y, GetTransform().Position().y - groundHigh});
}

Vector3 RtsCamera::ScreenPointToGroundPoint(Vector2 screenPoint) {
  const engine::Ray ray = Get<Camera>()->ScreenRay(screenPoint);
  if (const auto hit = engine::Physics::Cast(ray, engine::Physics::unlimited, 1u << (groundLayer & 31)))
    lastReturnedPoint = hit->point;
  return lastReturnedPoint;
}

void Describe(engine::Class<RtsCamera>& type) {
  using T = RtsCamera;
  type.Base<engine::Behaviour>()
      .Field<&T::scrollXAngle>()
      .Field<&T::scrollHigh>()
      .Field<&T::scrollFov>()
      .Field<&T::scrollValue>()
      .Field<&T::distOffset>()
      .Field<&T::distMin>()
      .Field<&T::moveSpeed>()
      .Field<&T::rotSpeed>()
      .Field<&T::groundLayer>()
      .Field<&T::bound>()
      .Field<&T::followingTarget>()
      .Field<&T::fixedPoint>()
      .Field<&T::allowFollow>()
      .Field<&T::unlockWhenMove>()
      .Field<&T::keyBoardControl>()
      .Field<&T::mouseControl>()
      .Field<&T::touchControl>()
      .Field<&T::bEnabledRotate>()
      .Field<&T::scrollOffset>()
      .Field<&T::moveOffset>()
      .Field<&T::rotOffset>()
      .Field<&T::touchScrollOffset>()
      .Field<&T::touchMoveOffset>()
      .Field<&T::touchRotateOffset>();
}
