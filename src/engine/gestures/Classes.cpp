#include "engine/gestures/Classes.h"

#include "engine/core/Class.h"
#include "engine/gestures/GesturePicker.h"
#include "engine/gestures/TouchCamera.h"
#include "engine/gestures/TouchInput.h"

namespace engine {

void RegisterGestureClasses() {
  Register<GesturePicker>();
  Register<TouchInput>();
  Register<TouchCamera>();
}

}  // namespace engine
