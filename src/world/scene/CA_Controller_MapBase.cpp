#include "world/scene/CA_Controller_MapBase.h"

#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/gestures/TouchCamera.h"

using engine::Vector3;

void CA_Controller_MapBase::CameraMoveTo(const Vector3& kLookPosition, float lookDistance, float moveTime) {
  _moveTo(_aim(kLookPosition, lookDistance), moveTime);
}

void CA_Controller_MapBase::SetLookDistanceRange(engine::Vector2 kRange) {
  m_fMinLookDistance = kRange.x;
  m_fMaxLookDistance = kRange.y;
}

Vector3 CA_Controller_MapBase::_aim(const Vector3& kLookPosition, float fDistance) {
  GetTransform().SetAngles(m_kLookRotation);
  return kLookPosition - GetTransform().Forward() * fDistance;
}

// A jump or a zoom may have left the area. A drag doesn't leap back, but it leads no further out.
Vector3 CA_Controller_MapBase::_limited(const Vector3& kPosition) const {
  engine::Bounds area = m_kMoveArea;
  area.Include(GetTransform().Position());
  const Vector3 low = area.Low(), high = area.High();
  return {std::max(low.x, std::min(kPosition.x, high.x)), kPosition.y,
          std::max(low.z, std::min(kPosition.z, high.z))};
}

void CA_Controller_MapBase::_moveTo(const Vector3& kPosition, float fSeconds) {
  m_bMoving = true;
  engine::Tweens::Move(&GetTransform(), kPosition, fSeconds).OnKilled({this, [this] { m_bMoving = false; }});
}

void CA_Controller_MapBase::_shift(const Vector3& kStep) {
  engine::Tweens::Kill(&GetTransform());
  GetTransform().SetPosition(_limited(GetTransform().Position() + kStep));
}

void CA_Controller_MapBase::_follow(const engine::DragGesture& kGesture) {
  _shift(MoveController()->StepFor(kGesture));
}

void Describe(engine::Class<CA_Controller_MapBase>& type) {
  using T = CA_Controller_MapBase;
  type.Base<CA_Controller_Base>().Field<&T::m_kLookRotation>().Field<&T::m_kMoveArea>();
}
