#pragma once

#include "engine/ui/events/WidgetEvent.h"
#include "engine/ui/widgets/Selectable.h"

// Tells what the pointer does to it.
class UI_PointerEventListener : public engine::Selectable {
 public:
  using PointerEvent = engine::WidgetEvent<const engine::PointerEvent&>;

  PointerEvent m_kPointerDownEvent, m_kPointerUpEvent, m_kPointerEnterEvent, m_kPointerExitEvent;

  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  void OnPointerEnter(engine::PointerEvent& event) override;
  void OnPointerExit(engine::PointerEvent& event) override;

 private:
  friend void Describe(engine::Class<UI_PointerEventListener>& type);
};
