#include "battle/camera/RtsTouchHandler.h"

#include "engine/core/Class.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"

using engine::Input;

void RtsTouchHandler::OnStep() {
  HandlerDrag();
  HandlerScale();
  HandlerRotate();
}

void RtsTouchHandler::HandlerDrag() {
  const std::vector<engine::Touch>& touches = Input::Current().Touches();
  const float dotsPerInch = std::max(engine::Screen::Current().DotsPerInch(), 1.0f);
  dragValue = touches.size() == 1 ? -touches[0].movement / dotsPerInch : engine::Vector2();
}

void RtsTouchHandler::HandlerScale() {
  scaleValue = Input::Current().Pinch() * -0.01f;
}

void RtsTouchHandler::HandlerRotate() {
  const std::vector<engine::Touch>& touches = Input::Current().Touches();
  rotateValue = 0;
  if (touches.size() != 2) return lastAngle.reset();
  const engine::Vector2 span = touches[1].position - touches[0].position;
  const float angle = std::atan2(span.y, span.x) * engine::radiansToDegrees;
  rotateValue = angle - std::exchange(lastAngle, angle).value_or(angle);
}

void Describe(engine::Class<RtsTouchHandler>& type) {
  type.Base<engine::Behaviour>();
}
