#pragma once

#include "engine/core/Math.h"
#include "engine/core/Object.h"

namespace engine {

class Camera;
class Graphic;
class SceneObject;

// What a finger or the mouse does on the user interface.
struct PointerEvent {
  int id = 0;        // the touch's
  int button = 0;    // 0 for every touch
  Vector2 position;  // in pixels from the screen's lower left corner
  Vector2 movement;  // since the last frame
  Vector2 pressPosition;
  Vector2 wheel;
  bool isDragging = false;
  Ref<Camera> camera;                 // that shows what was pressed; none for an overlay
  Ref<Graphic> over;                  // the topmost one under it now
  Ref<SceneObject> pressed, dragged;  // who took the press, and the drag
};

void Describe(Class<PointerEvent>& type);

// Components that take part in pointer events implement these. An event goes to the topmost graphic that was
// hit or its nearest ancestor with such a component. On release: up, click, end of the drag.
struct PointerDownHandler {
  virtual ~PointerDownHandler() = default;
  virtual void OnPointerDown(PointerEvent& event) = 0;
};
struct PointerUpHandler {
  virtual ~PointerUpHandler() = default;
  virtual void OnPointerUp(PointerEvent& event) = 0;
};
// The release must come over what was pressed. A drag that another object takes cancels the click.
struct PointerClickHandler {
  virtual ~PointerClickHandler() = default;
  virtual void OnPointerClick(PointerEvent& event) = 0;
};
struct PointerEnterHandler {
  virtual ~PointerEnterHandler() = default;
  virtual void OnPointerEnter(PointerEvent& event) = 0;
};
struct PointerExitHandler {
  virtual ~PointerExitHandler() = default;
  virtual void OnPointerExit(PointerEvent& event) = 0;
};
struct DragHandler {
  virtual ~DragHandler() = default;
  // A finger goes down on it or below, and may drag it.
  virtual void OnPossibleDrag(PointerEvent&) {}
  // Asked when a drag begins. False passes it on to the next handler above, if that one takes it.
  virtual bool TakesDrag(const PointerEvent&) const { return true; }
  virtual void OnBeginDrag(PointerEvent&) {}
  virtual void OnDrag(PointerEvent& event) = 0;
  virtual void OnEndDrag(PointerEvent&) {}
};
struct WheelHandler {
  virtual ~WheelHandler() = default;
  virtual void OnWheel(PointerEvent& event) = 0;
};

}  // namespace engine
