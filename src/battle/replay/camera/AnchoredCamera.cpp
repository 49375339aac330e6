#include "battle/replay/camera/AnchoredCamera.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/gestures/GestureRecognizer.h"
#include "engine/input/Input.h"
#include "engine/scene/Transform.h"
#include "util/UT_Math.h"

using engine::Quaternion;
using engine::Vector2;
using engine::Vector3;

float AnchoredCamera::HandlerScale() {
  constexpr float wheelStep = -2;  // some eight go from end to end
  if (engine::GestureRecognizer::Instance().IsForUi()) return 0;
  const engine::Input& input = engine::Input::Current();
  return input.Wheel().y != 0 ? input.Wheel().y * wheelStep : input.Pinch() * -0.01f;
}

Vector3 AnchoredCamera::Approach(const Vector3& from, const Vector3& target, float rate) {
  return MathUtil::MoveTowards(from, target, engine::Distance(from, target) * engine::Clock::Delta() * rate);
}

void AnchoredCamera::_glide(float rate) {
  constexpr float snapDistance = 0.01f;
  const Vector3 target = TargetPosition(), next = Approach(GetTransform().Position(), target, rate);
  GetTransform().SetPosition(engine::Distance(next, target) < snapDistance ? target : next);
}

std::optional<Vector2> AnchoredCamera::_drag(Vector2 pointer) {
  if (engine::GestureRecognizer::Instance().IsForUi()) {
    previousMousePosition.reset();
    return {};
  }
  const std::optional<Vector2> previous = std::exchange(previousMousePosition, pointer);
  return previous ? std::optional(pointer - *previous) : std::nullopt;
}

Vector3 AnchoredCamera::_ahead() const {
  return (GetTransform().Forward() * Vector3(1, 0, 1)).Normalized();
}

void AnchoredCamera::_orbit(Vector2 degrees, float lowest, float highest) {
  const Vector3 direction = anchorDirection.Normalized();
  const Vector3 level = (direction * Vector3(1, 0, 1)).Normalized();
  // Limited before it is applied, or a quick swipe would turn the view over.
  const float tilt = std::clamp(std::asin(direction.y) - degrees.y * engine::degreesToRadians,
                                std::asin(lowest), std::asin(highest));
  anchorDirection = Quaternion::AngleAxis(degrees.x, Vector3::Up()) * level * std::cos(tilt) +
                    Vector3::Up() * std::sin(tilt);
}

void AnchoredCamera::_pan(Vector2 pixels, float fullSpeedZoom) {
  const Vector2 way = pixels * (engine::Clock::Delta() * MouseDragSpeed * zoom / fullSpeedZoom);
  anchorPosition += _ahead() * -way.y + engine::Cross(_ahead(), Vector3::Up()) * way.x;
}

void Describe(engine::Class<AnchoredCamera>& type) {
  using T = AnchoredCamera;
  type.Base<engine::Behaviour>().Field<&T::anchorPosition>().Field<&T::MouseDragSpeed>();
}
