#include "ui/core/UI_FitterByOther.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"

void UI_FitterByOther::Fitter() {
  if (!m_kOtherRectTransform) return;
  if (!m_kInlineText) m_kInlineText = m_kOtherRectTransform->Get<InlineText>();
  if (!m_kMyRectTransform) m_kMyRectTransform = &GetRect();

  engine::Vector2 size = m_kOtherRectTransform->Size();
  if (m_bDependTextWidth) {
    if (m_kInlineText) size.y = m_kInlineText->PreferredHeight();
    if (m_fMinWidth != 0) size.y = std::max(size.y, m_fMinWidth);
  }
  if (m_bDependTextLength && m_kInlineText) {
    size.x = m_kInlineText->PreferredWidth();
    if (m_fMaxLength > m_fMinLength)
      size.x = std::clamp(size.x, m_fMinLength - m_kBoarder.x, m_fMaxLength - m_kBoarder.x);
  }
  m_kMyRectTransform->SetSizeDelta(size + m_kBoarder);
}

void Describe(engine::Class<UI_FitterByOther>& type) {
  using T = UI_FitterByOther;
  type.Base<engine::UiPart>()
      .Field<&T::m_kOtherRectTransform>()
      .Field<&T::m_kBoarder>()
      .Field<&T::m_bDependTextWidth>()
      .Field<&T::m_bDependTextLength>()
      .Field<&T::m_fMaxLength>()
      .Field<&T::m_fMinLength>()
      .Field<&T::m_fMinWidth>()
      .Field<&T::m_kInlineText>()
      .Field<&T::m_kMyRectTransform>()
      .Method<&T::Fitter>();
}
