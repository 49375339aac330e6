#include "tutorial/chapter/CA_Controller_Chapter.h"

#include <cmath>

#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/gestures/TouchCamera.h"
#include "engine/graphics/Screen.h"
#include "render/RD_Helper.h"

using engine::degreesToRadians;
using engine::Tweens;
using engine::Vector3;

void CA_Controller_Chapter::OnStarted() {
  m_bGlide = true;
  GetTransform().SetAngles(m_kLookRotation);
  SetLookDistanceRange({DistanceMin, DistanceMax});
}

void CA_Controller_Chapter::OnEnabled() {
  CA_Controller_Base::OnEnabled();
  EnableMove();
}

void CA_Controller_Chapter::OnStep() {
  CA_Controller_Base::OnStep();
  if (MoveController()->IsDragging()) _yield();
  if (m_bGlide) UpdateSpeed();
  if (m_kCamera) m_kCamera->SetWantsDepthTexture(true);
}

void CA_Controller_Chapter::OnPinch(const engine::PinchGesture& kGesture) {
  if (kGesture.phase == engine::GesturePhase::Updated) _yield();
  CA_Controller_Base::OnPinch(kGesture);
}

void CA_Controller_Chapter::_yield() {
  if (!m_bMoving) return;
  _stop();
  m_bMoving = false;
  MoveController()->RecomputeBoundary();
}

// ---------------------------------------------------------------- the distance

void CA_Controller_Chapter::SetLookDistance(float fDistance, bool bIgnoreRange) {
  if (!bIgnoreRange) fDistance = std::max(m_fMinLookDistance, std::min(fDistance, m_fMaxLookDistance));
  engine::Transform& place = GetTransform();
  const float slope = std::sin(m_kLookRotation.x * degreesToRadians);
  // A level camera never sees the ground, and stays where it is.
  if (std::abs(slope) > 0.001f)
    place.SetPosition(place.Position() - place.Forward() * (fDistance - place.Position().y / slope));
  SetCurrentLookDistance(fDistance);
  MoveController()->RecomputeBoundary();
}

void CA_Controller_Chapter::SetLookDistanceRange(engine::Vector2 kRange) {
  m_fMinLookDistance = kRange.x;
  m_fMaxLookDistance = kRange.y;
  SetLookDistance((kRange.x + kRange.y) / 2, false);
}

// ---------------------------------------------------------------- moves

engine::Tween& CA_Controller_Chapter::_moveTo(const Vector3& kLookPosition, float fLookDistance,
                                              float fSeconds, engine::Callback<void()> kArrived) {
  engine::Transform& place = GetTransform();
  m_bMoving = true;
  place.SetAngles(m_kLookRotation);
  return Tweens::Move(&place, kLookPosition - place.Forward() * fLookDistance, fSeconds)
      .OnCompleted({this, [this, kArrived] {
                      m_bMoving = false;
                      MoveController()->RecomputeBoundary();
                      kArrived();
                    }});
}

void CA_Controller_Chapter::CameraMoveTo(const Vector3& kLookPosition, float fLookDistance, float fMoveTime) {
  _stop();
  _moveTo(kLookPosition, fLookDistance, fMoveTime);
}

void CA_Controller_Chapter::LookAt(const Vector3& kLookPosition, bool bFast) {
  engine::Transform& place = GetTransform();
  if (bFast) {
    place.SetAngles(m_kLookRotation);
    place.SetPosition(kLookPosition - _view());
    m_bMoving = false;
  } else {
    Tweens::Kill(&place);
    // Turned towards the point from where it is now, it would arrive askew.
    _moveTo(kLookPosition, CurrentLookDistance(), 0.05f,
            {this, [this, kLookPosition] { GetTransform().LookAt(kLookPosition); }});
  }
  place.LookAt(kLookPosition);
}

void CA_Controller_Chapter::FocusGameObject(engine::SceneObject* kObject, FocusCallback kCallback,
                                            int32_t index, float fTime, float fDistance) {
  if (!m_bMoving)
    _moveTo(kObject->GetTransform().Position(), fDistance, fTime, [kCallback, index] { kCallback(index); });
}

void CA_Controller_Chapter::MoveCloseToPostion(const Vector3& kPosition, float fWidth) {
  if (!IsInCameraStop(kPosition, fWidth)) {
    MoveController()->SetEnabled(false);
    _moveTo(kPosition, CurrentLookDistance(), 0.5f)
        .OnStep({this,
                 [=, this] {
                   if (IsInCameraStop(kPosition, fWidth)) Tweens::Kill(&GetTransform(), false);
                 }})
        // However the move ends, the player can drag again.
        .OnKilled({this, [this] {
                     m_bMoving = false;
                     MoveController()->SetEnabled(true);
                     MoveController()->RecomputeBoundary();
                   }});
  }
  LookAt(kPosition, false);
}

bool CA_Controller_Chapter::IsInCameraStop(const Vector3& kPosition, float fWidth) {
  const auto corner = [&](float right, float forward) {
    return RD_Helper::TransWorldPosToScreenPos(kPosition + Vector3(right, 0, forward) * fWidth);
  };
  const engine::Vector2 screen = engine::Screen::Current().Size();
  return corner(0, 0).y > screen.y && corner(1, 1).y < screen.y && corner(1, 0).x > screen.x &&
         corner(0, 1).x < screen.x;
}

// ---------------------------------------------------------------- where the camera may be

Vector3 CA_Controller_Chapter::GetLegalPos(const Vector3& kPosition) {
  const auto limit = [](float value, float low, float high) {
    return value > high ? high : std::max(value, low);
  };
  Vector3 point = m_kCenter->ToLocal(kPosition + _view());
  point.x = limit(point.x, Offset.w - ModelSize.x, ModelSize.x - Offset.z);
  point.z = limit(point.z, Offset.y - ModelSize.y, ModelSize.y - Offset.x);
  return m_kCenter->ToWorld(point) - _view();
}

void CA_Controller_Chapter::GetCameraPos(const Vector3& kPosition, float& minX, float& minY, float& maxX,
                                         float& maxY) {
  constexpr float diagonal = 0.707f, endless = std::numeric_limits<float>::max();
  const Vector3 angles = m_kCamera->GetTransform().Angles();
  const float tilt = 90 - angles.x, halfView = m_kCamera->FieldOfView() / 2;  // the tilt is from the vertical
  const float height = CurrentLookDistance() * std::cos(tilt * degreesToRadians);
  const auto reach = [&](float degrees) { return height * std::tan(degrees * degreesToRadians); };
  const float far = tilt + halfView >= 90 ? endless : reach(tilt + halfView);
  const float near = tilt - halfView <= -90 ? -endless : reach(tilt - halfView);

  const Vector3 point = engine::Quaternion::Euler({0, -angles.y, 0}) * (kPosition + _view());
  const float halfWidth = (far - near) * diagonal / 2 * m_kCamera->Aspect();
  minX = point.x - halfWidth;
  maxX = point.x + halfWidth;
  minY = point.z + (near - reach(tilt)) * diagonal;
  maxY = point.z + (far - reach(tilt)) * diagonal;
}

bool CA_Controller_Chapter::IsLegalPos(const Vector3& kPosition) {
  float minX = 0, minY = 0, maxX = 0, maxY = 0;
  GetCameraPos(kPosition, minX, minY, maxX, maxY);
  return minX >= m_fMinX && minY >= m_fMinY && maxX <= m_fMaxX && maxY <= m_fMaxY;
}

void Describe(engine::Class<CA_Controller_Chapter>& type) {
  using T = CA_Controller_Chapter;
  type.Base<CA_Controller_Base>()
      .Field<&T::m_kCenter>()
      .Field<&T::m_kLookRotation>()
      .Field<&T::ModelSize>()
      .Field<&T::Offset>()
      .Field<&T::m_fMinX>()
      .Field<&T::m_fMinY>()
      .Field<&T::m_fMaxX>()
      .Field<&T::m_fMaxY>()
      .Field<&T::DistanceMin>()
      .Field<&T::DistanceMax>()
      .Property<&T::LookDistanceRange, &T::SetLookDistanceRange>()
      .Method<&T::CameraMoveTo>();
}
