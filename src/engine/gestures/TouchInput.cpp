#include "engine/gestures/TouchInput.h"

#include "engine/core/Class.h"

namespace engine {

void Describe(Class<TouchInput>& type) {
  type.Base<Component>().Field<&TouchInput::dragThreshold>("DragThreshold");
}

}  // namespace engine
