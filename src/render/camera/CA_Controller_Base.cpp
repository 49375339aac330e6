#include "render/camera/CA_Controller_Base.h"

#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/gestures/TouchCamera.h"
#include "engine/gestures/TouchInput.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "util/LC_Helper.h"

using engine::Bind;
using engine::GesturePhase;
using engine::Ref;
using engine::TouchCamera;
using engine::TouchInput;
using engine::Vector3;

namespace {

constexpr float pinchOvershoot = 0.1f;  // beyond the range, as a fraction of its limit
constexpr float springBackSeconds = 0.382f;
constexpr float openingZoomSeconds = 1.5f;

template <class T>
Ref<T> FindOrAdd(Ref<T>& cached, engine::SceneObject& object) {
  if (!cached) cached = object.Get<T>();
  if (!cached) cached = &object.Add<T>();
  return cached;
}

// Unlike std::clamp it takes a range that was authored the wrong way round.
float Limit(float value, float low, float high) {
  return std::max(low, std::min(value, high));
}

}  // namespace

Ref<TouchCamera> CA_Controller_Base::MoveController() {
  TouchController();
  return FindOrAdd(m_kMoveController, *Owner());
}

Ref<TouchInput> CA_Controller_Base::TouchController() {
  return FindOrAdd(m_kTouchController, *Owner());
}

// ---------------------------------------------------------------- on and off

void CA_Controller_Base::Enter() {
  Behaviour::Enter();
  if (!m_kCamera) m_kCamera = Get<engine::Camera>();
  MoveController()->Pinched.Add(Bind<&CA_Controller_Base::OnPinch>(this));
  if (HandlesDrags()) MoveController()->Dragged.Add(Bind<&CA_Controller_Base::OnDrag>(this));
}

void CA_Controller_Base::OnEnabled() {
  Init();
}

void CA_Controller_Base::OnDisabled() {
  Owner()->SetActive(false);
  if (m_kMoveController && m_kTouchController) DisableMove();
}

void CA_Controller_Base::Init() {
  if (!m_kCamera) m_kCamera = Get<engine::Camera>();
  if (std::exchange(m_bNeedResetBound, false))
    CA_Controller_Base::SetCameraBounds(m_kBoundMin.x, m_kBoundMin.y, m_kBoundMax.x, m_kBoundMax.y, true);
}

bool CA_Controller_Base::CanMove() {
  return TouchController()->Enabled();
}

void CA_Controller_Base::_setMovable(bool bMovable) {
  MoveController()->SetEnabled(bMovable);
  TouchController()->SetEnabled(bMovable);
}

void CA_Controller_Base::SetDragThreshold(float fScreenFraction) {
  TouchController()->dragThreshold = fScreenFraction;
}

void CA_Controller_Base::SetCameraBounds(float fMinX, float fMinY, float fMaxX, float fMaxY, bool bReset) {
  if (bReset) {
    TouchCamera& touchCamera = *MoveController();
    touchCamera.boundaryMin = {fMinX, fMinY};
    touchCamera.boundaryMax = {fMaxX, fMaxY};
    touchCamera.RecomputeBoundary();
  } else {
    m_kBoundMin = {fMinX, fMinY};
    m_kBoundMax = {fMaxX, fMaxY};
    m_bNeedResetBound = true;
  }
}

// ---------------------------------------------------------------- dragging and gliding

void CA_Controller_Base::OnStep() {
  recordCameraLookAtPoint();
  const auto& touches = engine::Input::Current().Touches();
  if (m_bGlide && !touches.empty() && touches[0].phase == engine::Touch::Phase::Began) m_fCurSpeed = {};
}

bool CA_Controller_Base::IsMoving() {
  return MoveController()->IsDragging();
}

void CA_Controller_Base::OnDrag(const engine::DragGesture& kGesture) {
  if (kGesture.phase == GesturePhase::Started) {
    m_bCanMoving = CanMove(kGesture);
    m_bGlide = false;
    m_fCurSpeed = {};
  } else if (m_bCanMoving && kGesture.phase == GesturePhase::Updated) {
    OnMove(kGesture);
  } else if (m_bCanMoving) {
    OnMoveStop(kGesture);
    m_bCanMoving = false;
  }
}

// By what the finger does in a 35th of a second, a frame at the game's own rate: so a flick leads equally far
// at every rate.
void CA_Controller_Base::SetSpeed(const engine::DragGesture& kGesture) {
  constexpr float frame = 1 / 35.0f, leastMovement = 2;
  m_bGlide = true;  // which ends at once if the finger had nearly stopped
  const engine::Vector2 movement =
      kGesture.seconds > 0 ? kGesture.movement * (frame / kGesture.seconds) : kGesture.movement;
  if (movement.Length() > leastMovement) _glide(movement * m_fMoveFactor);
}

void CA_Controller_Base::_glide(engine::Vector2 kSpeed) {
  m_bGlide = true;
  m_fCurSpeed = {LC_Helper::ClampSign(kSpeed.x, m_fMoveMaxSpeed),
                 LC_Helper::ClampSign(kSpeed.y, m_fMoveMaxSpeed)};
}

void CA_Controller_Base::_slowDown(float fSeconds) {
  const float speed = m_fCurSpeed.Length();
  if (speed > 0) m_fCurSpeed = m_fCurSpeed * (std::max(speed - m_fdSpeedDamping * fSeconds, 0.0f) / speed);
}

// It moves at the frame's mean speed, and so equally far at every frame rate.
void CA_Controller_Base::UpdateSpeed() {
  const float halfFrame = engine::Clock::Delta() / 2;
  _slowDown(halfFrame);
  m_bGlide = m_fCurSpeed.Length() > m_fMoveMinSpeed;
  if (m_bGlide) GlideCamera();
  _slowDown(halfFrame);
}

void CA_Controller_Base::_stop() {
  engine::Tweens::Kill(&GetTransform());
  m_bGlide = false;
}

// ---------------------------------------------------------------- zooming

float CA_Controller_Base::CurrentLookDistance() {
  return MoveController()->Zoom();
}

void CA_Controller_Base::SetCurrentLookDistance(float fDistance) {
  MoveController()->SetZoom(fDistance);
}

Vector3 CA_Controller_Base::GetLookAtPoint() {
  return GetTransform().Position() + GetTransform().Forward() * CurrentLookDistance();
}

float CA_Controller_Base::_distanceToGround() {
  const float slope = -GetTransform().Forward().y;
  return slope > 0.001f ? GetTransform().Position().y / slope : CurrentLookDistance();
}

void CA_Controller_Base::SetLookDistance(float fDistance, bool bIgnoreRange) {
  if (!bIgnoreRange) fDistance = Limit(fDistance, m_fMinLookDistance, m_fMaxLookDistance);
  const float step = fDistance - _distanceToGround();
  SetCurrentLookDistance(fDistance);
  GetTransform().SetPosition(GetTransform().Position() - GetTransform().Forward() * step);
  MoveController()->RecomputeBoundary();
}

void CA_Controller_Base::OnPinch(const engine::PinchGesture& kGesture) {
  const float distance = _distanceToGround();  // a move leaves the stored one as it was
  const float wheel = engine::Input::Current().Wheel().y;
  if (kGesture.phase == GesturePhase::Updated && wheel != 0) {
    _turnWheel(wheel);
  } else if (kGesture.phase == GesturePhase::Updated) {
    if (m_kZoomTweener) m_kZoomTweener->Kill();
    SetLookDistance(
        Limit(distance - kGesture.change * m_fZoomSpeed, m_fMinLookDistance * (1 - pinchOvershoot),
              m_fMaxLookDistance * (1 + pinchOvershoot)),
        true);
  } else if (kGesture.phase == GesturePhase::Ended) {
    const float allowed = Limit(distance, m_fMinLookDistance, m_fMaxLookDistance);
    if (allowed != distance)
      _tweenLookDistance(distance, allowed, springBackSeconds).SetEase(engine::Ease::OutCubic);
  }
}

// It goes from end to end in six steps, and glides where fingers would take the view along.
void CA_Controller_Base::_turnWheel(float fSteps) {
  constexpr float steps = 6, seconds = 0.2f;
  const float distance = _distanceToGround();
  const float goal =
      (m_kZoomTweener ? m_fZoomGoal : distance) - fSteps * (m_fMaxLookDistance - m_fMinLookDistance) / steps;
  _tweenLookDistance(distance, Limit(goal, m_fMinLookDistance, m_fMaxLookDistance), seconds)
      .SetEase(engine::Ease::OutQuad);
}

void CA_Controller_Base::StartZoom() {
  MoveController()->SetEnabled(false);
  _tweenLookDistance(m_fMaxLookDistance, (m_fMaxLookDistance + m_fMinLookDistance) / 2, openingZoomSeconds)
      .SetEase(engine::Ease::InCubic)
      .OnKilled({this, [this] { MoveController()->SetEnabled(true); }});
}

engine::Tween& CA_Controller_Base::_tweenLookDistance(float fFrom, float fTo, float fSeconds) {
  if (m_kZoomTweener) m_kZoomTweener->OnKilled({}).Kill();
  m_fZoomGoal = fTo;
  m_kZoomTweener = &engine::Tweens::Number(
      fFrom, fTo, fSeconds, {this, [this](float distance) { SetLookDistance(distance, true); }});
  return *m_kZoomTweener;
}

void Describe(engine::Class<CA_Controller_Base>& type) {
  using T = CA_Controller_Base;
  type.Base<engine::Behaviour>()
      .Field<&T::m_fDragSpeed>()
      .Field<&T::m_fMoveMaxSpeed>()
      .Field<&T::m_fdSpeedDamping>()
      .Field<&T::m_fMoveMinSpeed>()
      .Field<&T::m_fZoomSpeed>()
      .Field<&T::m_fMoveFactor>()
      .Field<&T::m_fMinLookDistance>()
      .Field<&T::m_fMaxLookDistance>()
      .Field<&T::m_kCamera>()
      .Property<&T::CurrentLookDistance, &T::SetCurrentLookDistance>("m_fCurrentLookDistance")
      .Method<engine::Overload<>(&T::CanMove)>()
      .Method<&T::EnableMove>()
      .Method<&T::DisableMove>()
      .Method<&T::LookAt>()
      .Method<&T::StartZoom>();
}
