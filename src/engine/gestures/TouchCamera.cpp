#include "engine/gestures/TouchCamera.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/gestures/GestureRecognizer.h"
#include "engine/gestures/TouchInput.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

constexpr float closeEnough = 0.001f;
constexpr float zoomPerPixel = 0.002f;  // as a fraction of the zoom

// A direction that is nearly level, or upwards, counts as slightly downwards.
float DistanceToGround(const Vector3& position, const Vector3& direction) {
  return position.y / std::max(-direction.y, 0.05f);
}

// Where the view is wider than the boundary, it is centred.
float ClampOrCenter(float value, float low, float high) {
  return low <= high ? std::clamp(value, low, high) : (low + high) / 2;
}

}  // namespace

float TouchCamera::Zoom() const {
  if (zoom_) return *zoom_;
  if (!zoomsByMoving) return Get<Camera>()->FieldOfView();
  return DistanceToGround(GetTransform().Position(), GetTransform().Forward());
}

void TouchCamera::RecomputeBoundary() {
  const Ref<Camera> camera = Get<Camera>();
  if (!camera) return;
  const Rect area = camera->PixelArea();
  Bounds view{GroundOffset(area.Center()), {}};
  for (const float x : {area.Left(), area.Right()})
    for (const float y : {area.Bottom(), area.Top()}) view.Include(GroundOffset({x, y}));
  positionMin_ = boundaryMin - Vector2{view.Low().x, view.Low().z};
  positionMax_ = boundaryMax - Vector2{view.High().x, view.High().z};
}

Vector3 TouchCamera::Corrected(const Vector3& position, float margin) const {
  if (correctPosition) return correctPosition(position);
  return {ClampOrCenter(position.x, positionMin_.x - margin, positionMax_.x + margin), position.y,
          ClampOrCenter(position.z, positionMin_.y - margin, positionMax_.y + margin)};
}

// ---------------------------------------------------------------- which gestures count

void TouchCamera::OnEnabled() {
  GestureRecognizer::Instance().Dragged.Add(Bind<&TouchCamera::OnDrag>(this));
  GestureRecognizer::Instance().Pinched.Add(Bind<&TouchCamera::OnPinch>(this));
}

void TouchCamera::OnDisabled() {
  EndGestures();
  isScrolling_ = isZooming_ = false;
  remaining_ = velocity_ = {};
}

bool TouchCamera::HasInput() const {
  const Ref<TouchInput> input = Get<TouchInput>();
  return input && input->IsActiveAndEnabled();
}

void TouchCamera::OnDrag(const DragGesture& gesture) {
  if (!HasInput()) return EndGestures();
  if (drag_) return Deliver(gesture);
  if (gesture.phase != GesturePhase::Updated) {
    dragOrigin_.reset();
    if (gesture.phase == GesturePhase::Started && !gesture.beganOnUi) dragOrigin_ = gesture.startPosition;
    return;
  }
  if (!dragOrigin_) return;
  if (!Enabled()) {
    dragOrigin_ = gesture.position;
    return;
  }
  const Rect area = Get<Camera>()->PixelArea();
  const float threshold = Get<TouchInput>()->dragThreshold * std::min(area.width, area.height);
  const Vector2 movement = gesture.position - *dragOrigin_;
  if (movement.Length() < threshold) return;

  dragOrigin_.reset();
  DragGesture start{gesture, {}};
  start.phase = GesturePhase::Started;
  Deliver(start);
  if (drag_) Deliver(DragGesture{gesture, movement});
}

void TouchCamera::OnPinch(const PinchGesture& gesture) {
  if (!HasInput()) return EndGestures();
  if (Enabled() && !gesture.beganOnUi) Deliver(gesture);
}

void TouchCamera::EndGestures() {
  dragOrigin_.reset();
  const auto ended = [](Gesture gesture) {
    gesture.phase = GesturePhase::Ended;
    return gesture;
  };
  if (drag_) Deliver(DragGesture{ended(*drag_)});
  if (pinch_) Deliver(PinchGesture{ended(*pinch_)});
}

void TouchCamera::Deliver(const DragGesture& gesture) {
  const bool hasEnded = gesture.phase == GesturePhase::Ended;
  drag_ = hasEnded ? std::nullopt : std::optional(gesture);
  if (!Dragged.Empty()) return Dragged.Raise(gesture);

  const Vector3 step = StepFor(gesture);
  const float speed = hasEnded && gesture.seconds > 0 ? step.Length() / gesture.seconds : 0;
  velocity_ = step.Normalized() * std::min(speed, scrollSpeedLimit);
  if (!hasEnded) remaining_ += step;
  isScrolling_ = true;
}

void TouchCamera::Deliver(const PinchGesture& gesture) {
  pinch_ = gesture.phase == GesturePhase::Ended ? std::nullopt : std::optional(gesture);
  if (!Pinched.Empty()) return Pinched.Raise(gesture);

  const float zoom = Zoom() * (1 - gesture.change * zoomPerPixel);
  ApplyZoom(ClampOrCenter(zoom, zoomMin - overZoomMargin, zoomMax + overZoomMargin));
  isZooming_ = true;
}

// ---------------------------------------------------------------- its own movement

// From the camera to the ground under a point of the screen.
Vector3 TouchCamera::GroundOffset(Vector2 screenPoint) const {
  const Ray ray = Get<Camera>()->ScreenRay(screenPoint);
  return ray.At(DistanceToGround(ray.origin, ray.direction)) - GetTransform().Position();
}

Vector3 TouchCamera::StepFor(const DragGesture& drag) const {
  return GroundOffset(drag.position - drag.movement) - GroundOffset(drag.position);
}

void TouchCamera::ApplyZoom(float zoom) {
  Transform& transform = GetTransform();
  if (zoomsByMoving)
    transform.SetPosition(transform.Position() + transform.Forward() * (Zoom() - zoom));
  else
    Get<Camera>()->SetFieldOfView(zoom);
  zoom_ = zoom;
  RecomputeBoundary();
  isScrolling_ = true;
}

void TouchCamera::OnLateStep() {
  const float seconds = Clock::UnscaledDelta();
  if (isZooming_ && !pinch_) {
    const float allowed = ClampOrCenter(Zoom(), zoomMin, zoomMax);
    isZooming_ = std::abs(allowed - Zoom()) > closeEnough;
    ApplyZoom(isZooming_ ? Lerp(Zoom(), allowed, Clamp01(followFactor * seconds)) : allowed);
  }
  if (isScrolling_) Scroll(seconds);
}

void TouchCamera::Scroll(float seconds) {
  const Vector3 position = GetTransform().Position();
  const Vector3 goal = Corrected(position + remaining_ + velocity_ * seconds, drag_ ? overDragMargin : 0);
  velocity_ = velocity_.Normalized() * std::max(velocity_.Length() - scrollDamping * seconds, 0.0f);
  isScrolling_ = velocity_ != Vector3() || Distance(position, goal) > closeEnough;
  const Vector3 next = isScrolling_ ? Lerp(position, goal, Clamp01(followFactor * seconds)) : goal;
  GetTransform().SetPosition(next);
  remaining_ = goal - next;
}

void Describe(Class<TouchCamera>& type) {
  using T = TouchCamera;
  type.Base<Behaviour>()
      .Field<&T::zoomMin>("ZoomMin")
      .Field<&T::zoomMax>("ZoomMax")
      .Field<&T::overZoomMargin>("OverZoomMargin")
      .Field<&T::overDragMargin>("OverDragMargin")
      .Field<&T::zoomsByMoving>("ZoomsByMoving")
      .Field<&T::followFactor>("FollowFactor")
      .Field<&T::scrollSpeedLimit>("ScrollSpeedLimit")
      .Field<&T::scrollDamping>("ScrollDamping")
      .Field<&T::boundaryMin>("BoundaryMin")
      .Field<&T::boundaryMax>("BoundaryMax");
}

}  // namespace engine
