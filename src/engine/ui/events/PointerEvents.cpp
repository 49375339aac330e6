/*
 * Makes a pointer event's fields known to the engine's type description, except the touch's
 * number, the wheel and the graphic below it.
 */
#include "engine/ui/events/PointerEvents.h"

#include "engine/core/Class.h"

namespace engine {

void Describe(Class<PointerEvent>& type) {
  using P = PointerEvent;
  type.Field<&P::position>()
      .Field<&P::movement>()
      .Field<&P::pressPosition>()
      .Field<&P::button>()
      .Field<&P::isDragging>()
      .Field<&P::camera>()
      .Field<&P::pressed>()
      .Field<&P::dragged>();
}

}  // namespace engine
