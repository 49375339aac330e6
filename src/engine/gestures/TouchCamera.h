#pragma once

#include <optional>

#include "engine/core/Event.h"
#include "engine/gestures/Gestures.h"
#include "engine/scene/Behaviour.h"

namespace engine {

// Lets the player drag and zoom a camera that looks down on the ground at height 0. It needs a Camera and a
// TouchInput on its object. Gestures count while both it and the input are on, unless they began on the user
// interface. A drag that begins while the input is off, or in which either goes off, is ignored to its end.
class TouchCamera : public Behaviour {
 public:
  // Whoever listens moves the camera; without a listener it moves by itself.
  Event<const DragGesture&> Dragged;
  Event<const PinchGesture&> Pinched;
  // Where given, it corrects each position in place of the boundary.
  Callback<Vector3(const Vector3&)> correctPosition;

  float zoomMin = 10, zoomMax = 100;
  float overZoomMargin = 1;     // how far a pinch may leave the range until it ends
  float overDragMargin = 5;     // the same for a drag and the boundary
  bool zoomsByMoving = true;    // along the view; otherwise the zoom is the field of view
  float followFactor = 15;      // how quickly the camera catches up with the finger, per second
  float scrollSpeedLimit = 60;  // after a drag, in units a second
  float scrollDamping = 100;    // the speed lost in a second

  bool IsDragging() const { return drag_.has_value(); }
  // The distance to the ground along the view. It is measured until one is set; setting it moves nothing.
  float Zoom() const;
  void SetZoom(float zoom) { zoom_ = zoom; }

  // The area of the ground (x, z) that the view is to stay in. A change of it, or of the camera's height,
  // rotation or field of view, counts from the next RecomputeBoundary on.
  Vector2 boundaryMin{-1000, -1000}, boundaryMax{1000, 1000};
  void RecomputeBoundary();
  // The nearest position that the boundary, widened by a margin, allows.
  Vector3 Corrected(const Vector3& position, float margin = 0) const;
  // How the camera must move for the ground to stay under the finger of a drag.
  Vector3 StepFor(const DragGesture& drag) const;

 private:
  friend void Describe(Class<TouchCamera>& type);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnStarted() override { RecomputeBoundary(); }
  void OnLateStep() override;

  bool HasInput() const;
  void OnDrag(const DragGesture& gesture);
  void OnPinch(const PinchGesture& gesture);
  void Deliver(const DragGesture& gesture);
  void Deliver(const PinchGesture& gesture);
  void EndGestures();

  // Its own movement.
  Vector3 GroundOffset(Vector2 screenPoint) const;
  void ApplyZoom(float zoom);
  void Scroll(float seconds);

  std::optional<float> zoom_;
  Vector2 positionMin_ = boundaryMin, positionMax_ = boundaryMax;

  std::optional<Vector2> dragOrigin_;  // of a drag that has yet to pass the threshold
  std::optional<DragGesture> drag_;
  std::optional<PinchGesture> pinch_;

  bool isScrolling_ = false, isZooming_ = false;
  Vector3 remaining_;  // of the way that the finger has gone
  Vector3 velocity_;
};

}  // namespace engine
