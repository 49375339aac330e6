#pragma once

#include "engine/ui/events/WidgetEvent.h"
#include "engine/ui/widgets/Selectable.h"

namespace engine {

class Button : public Selectable, public PointerClickHandler {
 public:
  // By a finger or the mouse while usable; code raises it by Clicked.Raise().
  WidgetEvent<> Clicked;

  void OnPointerClick(PointerEvent& event) override;

 private:
  friend void Describe(Class<Button>& type);
  void Click() { Clicked.Raise(); }
};

}  // namespace engine
