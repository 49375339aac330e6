#include "battle/classic/camera/RtsTouchHandler.h"

#include "engine/core/Class.h"
#include "engine/gestures/GestureRecognizer.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"

using engine::Input;

void RtsTouchHandler::OnStep() {
  dragValue = {};
  scaleValue = rotateValue = 0;
  if (engine::GestureRecognizer::Instance().IsForUi()) return;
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
  rotateValue = Input::Current().Twist();
}

void Describe(engine::Class<RtsTouchHandler>& type) {
  type.Base<engine::Behaviour>();
}
