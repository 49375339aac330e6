#pragma once

#include <vector>

#include "engine/core/Object.h"
#include "engine/ui/events/PointerEvents.h"
#include "engine/ui/events/TapMemory.h"

namespace engine {

class Input;
class RectTransform;
struct Touch;

// Hands pointer events to the widgets and has the canvases laid out, each frame. Make one after the Input.
class Ui : public Object {
 public:
  // A press counts only for what has been under the finger so long: see TapMemory.
  explicit Ui(float secondsToSee = 0.3f);

  // The one that was made last, or null.
  static Ui* Current();

  // Every graphic that lies under a point and can be hit, topmost first.
  static std::vector<Ref<Graphic>> Pick(Vector2 screenPoint);

  // Brings sizes, layouts and meshes up to date now, as in each frame after its steps.
  static void Layout();

  // Whether a press there would count. One that doesn't only drags.
  bool TakesPress(Vector2 screenPoint) const { return memory_.Knows(screenPoint); }
  // Whether the present one of that finger does, or there is no user interface.
  static bool HasTakenPress(int finger);

  // How far a finger moves before it drags, in pixels.
  float DragThreshold() const { return dragThreshold_; }
  void SetDragThreshold(float pixels) { dragThreshold_ = pixels; }

 private:
  // The state of one finger, or of the mouse.
  struct Pointer {
    PointerEvent event;
    Ref<SceneObject> entered;
    Ref<SceneObject> clicked;  // takes the click, if the release comes over it
    TapArea target;            // what the press meant
    bool counts = true;        // as a press
    bool mayClick = false;
  };

  void HandleInput();
  Pointer& PointerOf(int id);
  void Follow(Pointer& pointer, const Touch& touch);
  void Look(Pointer& pointer, bool isGone = false);
  void Press(Pointer& pointer);
  void Drag(Pointer& pointer);
  void Release(Pointer& pointer, bool clicks);

  std::vector<Pointer> pointers_;
  TapMemory memory_;
  bool isMouseAway_ = false;  // the last input was a touch
  float dragThreshold_ = 10;
};

// A point on the screen in the space of a rectangle that the camera shows, or of an overlay where there is
// none. The result tells whether the ray meets its plane.
bool ScreenToLocal(const RectTransform& rect, Vector2 screenPoint, const Camera* camera, Vector2& local);

void RegisterUiClasses();

}  // namespace engine
