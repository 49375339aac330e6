#pragma once

#include "ui/widgets/InlineText.h"

// Makes its rectangle as large as another one, or as the text in it needs, with a border.
class UI_FitterByOther : public engine::UiPart {
 public:
  void Fitter();

  engine::Ref<engine::RectTransform> m_kOtherRectTransform;
  engine::Vector2 m_kBoarder;
  bool m_bDependTextWidth = false;   // as high as the text, but at least m_fMinWidth
  bool m_bDependTextLength = false;  // as wide as the text, within the bounds, border included
  float m_fMaxLength = 450, m_fMinLength = 80;
  float m_fMinWidth = 30;
  engine::Ref<InlineText> m_kInlineText;  // unless set, the one on the other rectangle
  engine::Ref<engine::RectTransform> m_kMyRectTransform;

 private:
  friend void Describe(engine::Class<UI_FitterByOther>& type);
  void OnEnabled() override { Fitter(); }
};
