#include "ui/widgets/UI_InlineTextRepeatPressTrigger.h"

#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"

void UI_InlineTextRepeatPressTrigger::Forget() {
  m_fLastInvokeTime = 0;
  m_bIsPointerDown = false;
}

void UI_InlineTextRepeatPressTrigger::OnPointerDown(engine::PointerEvent& event) {
  Selectable::OnPointerDown(event);
  m_bIsPointerDown = true;
  m_fLastInvokeTime = UT_TimeManager::Instance()->GetProcessTime();
  m_kPointerDownEvent.Raise();
}

void UI_InlineTextRepeatPressTrigger::OnPointerUp(engine::PointerEvent& event) {
  Selectable::OnPointerUp(event);
  m_kPointerUpEvent.Raise();
  if (!event.isDragging) Forget();
}

void UI_InlineTextRepeatPressTrigger::OnPointerExit(engine::PointerEvent& event) {
  Selectable::OnPointerExit(event);
  Forget();
}

void UI_InlineTextRepeatPressTrigger::OnStep() {
  if (!m_bIsPointerDown || m_fLastInvokeTime <= 0) return;
  if (UT_TimeManager::Instance()->GetProcessTime() - m_fLastInvokeTime <= m_fPressHoldTime) return;
  m_fLastInvokeTime = 0;
  m_kOnLongPressEvent.Raise();
}

void UI_InlineTextRepeatPressTrigger::OnPointerClick(engine::PointerEvent& event) {
  const auto links = m_kInlieText->LinksAt(event);
  for (const auto& link : links) m_kOnHrefClickEvent.Raise(link);
  if (links.empty()) m_kOnShortPressEvent.Raise();
}

void Describe(engine::Class<UI_InlineTextRepeatPressTrigger>& type) {
  using T = UI_InlineTextRepeatPressTrigger;
  type.Base<engine::Selectable>()
      .Field<&T::m_kInlieText>()
      .Field<&T::m_fPressHoldTime>()
      .Field<&T::m_kOnHrefClickEvent>()
      .Field<&T::m_kOnShortPressEvent>()
      .Field<&T::m_kOnLongPressEvent>()
      .Field<&T::m_kPointerDownEvent>()
      .Field<&T::m_kPointerUpEvent>();
}
