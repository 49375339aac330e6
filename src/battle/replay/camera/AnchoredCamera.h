#pragma once

#include <optional>

#include "engine/core/Math.h"
#include "engine/scene/Behaviour.h"

// What the cameras of the battlefield share: each looks at a point, the anchor, from a direction and a
// distance.
class AnchoredCamera : public engine::Behaviour {
 public:
  // Where it wants to be.
  engine::Vector3 TargetPosition() const { return anchorPosition + anchorDirection * zoom; }

  engine::Vector3 anchorPosition;
  engine::Vector3 anchorDirection{0.77f, 0.77f, 0};  // from the anchor to the camera
  float zoom = 40;                                   // the distance
  float MouseDragSpeed = 1;

 protected:
  // Of this frame; negative while the fingers spread.
  static float HandlerScale();
  // A frame's step, which is the longer the farther the target is.
  static engine::Vector3 Approach(const engine::Vector3& from, const engine::Vector3& target, float rate);

  void _glide(float rate);
  // How far the pointer has come since the last frame of this drag; none in its first.
  std::optional<engine::Vector2> _drag(engine::Vector2 pointer);
  // Turns about the up axis by x, and tilts by y, as far as the direction's y may go.
  void _orbit(engine::Vector2 degrees, float lowest, float highest);
  // Moves the anchor over the ground, against the pointer. At `fullSpeedZoom` a pixel is a unit a second.
  void _pan(engine::Vector2 pixels, float fullSpeedZoom);

  std::optional<engine::Vector2> previousMousePosition;

 private:
  engine::Vector3 _ahead() const;  // on the ground; zero when it looks straight down
};
void Describe(engine::Class<AnchoredCamera>& type);
