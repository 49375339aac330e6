#pragma once

#include "engine/ui/events/WidgetEvent.h"
#include "engine/ui/widgets/Selectable.h"

namespace engine {

class Button : public Selectable, public PointerClickHandler {
 public:
  // Raised by a finger or the mouse while the button is usable, or by code.
  WidgetEvent<> Clicked;

  void Click() { Clicked.Raise(); }

  void OnPointerClick(PointerEvent& event) override;

 private:
  friend void Describe(Class<Button>& type);
};

}  // namespace engine
