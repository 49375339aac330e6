#include "engine/ui/widgets/Button.h"

namespace engine {

void Button::OnPointerClick(PointerEvent&) {
  if (IsUsable()) Click();
}

void Describe(Class<Button>& type) {
  type.Base<Selectable>().Field<&Button::Clicked>("Clicked").Method<&Button::Click>("Click");
}

}  // namespace engine
