#pragma once

#include <vector>

#include "engine/core/Object.h"
#include "engine/ui/events/PointerEvents.h"

namespace engine {

class Canvas;
class RectTransform;

// Hands pointer events to the widgets and has the canvases laid out, each frame. Make one after the Input.
class Ui : public Object {
 public:
  Ui();
  ~Ui() override;

  // Null while there is none.
  static Ui* Current();

  // Everything that a press there would meet, topmost first.
  std::vector<Ref<Graphic>> Pick(Vector2 screenPoint);

  // Brings sizes, layouts and meshes up to date now, as at the end of each frame's steps.
  void Layout();

  // How far a finger moves before it drags, in pixels.
  float DragThreshold() const { return dragThreshold_; }
  void SetDragThreshold(float pixels) { dragThreshold_ = pixels; }

  // The object that hears keys and typed text; pressing anything else takes it away.
  SceneObject* Focus() const { return focus_; }
  void SetFocus(SceneObject* object);

 private:
  struct Pointer {
    PointerEvent event;
    Ref<SceneObject> entered;
    Ref<SceneObject> clicked;  // who gets the click
    bool isDown = false;
  };

  void HandleInput();
  void Hover(Pointer& pointer);
  void Leave(Pointer& pointer);
  void Press(Pointer& pointer);
  void Drag(Pointer& pointer);
  void Release(Pointer& pointer, bool clicks);

  std::vector<Pointer> pointers_;
  float dragThreshold_ = 10;
  Ref<SceneObject> focus_;
};

// A point on the screen in the space of a rectangle that the camera shows, or an overlay where there is none.
// The result tells whether the ray meets its plane.
bool ScreenToLocal(const RectTransform& rect, Vector2 screenPoint, const Camera* camera, Vector2& local);

void RegisterUiClasses();

}  // namespace engine
