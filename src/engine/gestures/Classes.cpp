#include "engine/gestures/Classes.h"

#include "engine/core/Class.h"
#include "engine/gestures/GesturePicker.h"
#include "engine/gestures/Gestures.h"
#include "engine/gestures/TouchCamera.h"
#include "engine/gestures/TouchInput.h"

namespace engine {

void RegisterGestureClasses() {
  Register<Gesture>();
  Register<TapGesture>();
  Register<LongPressGesture>();
  Register<DragGesture>();
  Register<GesturePicker>();
  Register<TouchInput>();
  Register<TouchCamera>();
}

}  // namespace engine
