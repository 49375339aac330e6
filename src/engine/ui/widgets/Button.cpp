#include "engine/ui/widgets/Button.h"

#include "engine/core/Class.h"

namespace engine {

void Button::OnPointerClick(PointerEvent&) {
  if (IsUsable()) Click();
}

void Describe(Class<Button>& type) {
  type.Base<Selectable>().Scriptable().Field<&Button::Clicked>().Method<&Button::Click>();
}

}  // namespace engine
