#include "ui/widgets/UI_PointerEventListener.h"

#include "engine/core/Class.h"

void UI_PointerEventListener::OnPointerDown(engine::PointerEvent& event) {
  Selectable::OnPointerDown(event);
  m_kPointerDownEvent.Raise(event);
}
void UI_PointerEventListener::OnPointerUp(engine::PointerEvent& event) {
  Selectable::OnPointerUp(event);
  m_kPointerUpEvent.Raise(event);
}
void UI_PointerEventListener::OnPointerEnter(engine::PointerEvent& event) {
  Selectable::OnPointerEnter(event);
  m_kPointerEnterEvent.Raise(event);
}
void UI_PointerEventListener::OnPointerExit(engine::PointerEvent& event) {
  Selectable::OnPointerExit(event);
  m_kPointerExitEvent.Raise(event);
}

void Describe(engine::Class<UI_PointerEventListener>& type) {
  using T = UI_PointerEventListener;
  type.Base<engine::Selectable>()
      .Field<&T::m_kPointerDownEvent>()
      .Field<&T::m_kPointerUpEvent>()
      .Field<&T::m_kPointerEnterEvent>()
      .Field<&T::m_kPointerExitEvent>();
}
