#pragma once

#include "engine/ui/widgets/Selectable.h"
#include "ui/widgets/InlineText.h"

// Tells short presses, long ones and clicks on links of a text apart.
class UI_InlineTextRepeatPressTrigger : public engine::Selectable, public engine::PointerClickHandler {
 public:
  engine::Ref<InlineText> m_kInlieText;
  float m_fPressHoldTime = 0.8f;  // in seconds, until a press is a long one

  InlineText::HrefClickEvent m_kOnHrefClickEvent;
  engine::WidgetEvent<> m_kOnShortPressEvent, m_kOnLongPressEvent;
  engine::WidgetEvent<> m_kPointerDownEvent, m_kPointerUpEvent;

  void OnPointerDown(engine::PointerEvent& event) override;
  void OnPointerUp(engine::PointerEvent& event) override;
  void OnPointerExit(engine::PointerEvent& event) override;
  void OnPointerClick(engine::PointerEvent& event) override;

 private:
  friend void Describe(engine::Class<UI_InlineTextRepeatPressTrigger>& type);

  void OnStep() override;
  void Forget();

  bool m_bIsPointerDown = false;
  double m_fLastInvokeTime = 0;  // of the press; 0 when there is none, or it was told as a long one
};
