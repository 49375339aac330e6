#include "ui/widgets/Buttons.h"

#include <algorithm>
#include <utility>

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"

using engine::RectTransform;
using engine::Vector2;

void Describe(engine::Class<ButtonFilter>& type) {
  type.Base<engine::Component>()
      .Field<&ButtonFilter::m_bPlayScaleAnimation>()
      .Field<&ButtonFilter::m_bScaleOffset>();
}

// ---------------------------------------------------------------- underlined texts

void UnderLineBtn::SetBtnText(const std::string& text) {
  btnText = text;
  TheBtnText->SetContent(text);
  ResetSize();
}

void UnderLineBtn::ResetSize() {
  RectTransform& rect = GetRect();
  const bool isWidthFree = rect.AnchorMin().x == rect.AnchorMax().x;
  const bool isHeightFree = rect.AnchorMin().y == rect.AnchorMax().y;
  // The label's width decides how many lines it has, so its height is right only the second time.
  for (int i = 0; i < 2; ++i) {
    rect.SetSizeDelta(
        {isWidthFree ? TheBtnText->PreferredWidth() : 0, isHeightFree ? TheBtnText->PreferredHeight() : 0});
    TheBtnText->GetRect().SetSizeDelta({0, 0});
    TheUnderLine->GetRect().SetSizeDelta({0, 1});
  }
}

void Describe(engine::Class<UnderLineBtn>& type) {
  using T = UnderLineBtn;
  type.Base<engine::Button>()
      .Scriptable()
      .Field<&T::TheUnderLine>()
      .Field<&T::TheBtnText>()
      .Property<&T::BtnText, &T::SetBtnText>()
      .Method<&T::ResetSize>();
}

// ---------------------------------------------------------------- icons with labels

static constexpr Vector2 middle{0.5f, 0.5f};

static void SetAnchors(RectTransform& rect, Vector2 min, Vector2 max) {
  rect.SetAnchorMin(min);
  rect.SetAnchorMax(max);
}

void UIButtonAdaption::OnStarted() {
  if (m_kIconRect) m_kIconTextComp = m_kIconRect->Get<engine::Text>();
  for (const auto& text : {m_kText, m_kIconTextComp})
    if (text) text->VerticesChanged.Add(engine::Bind<&UIButtonAdaption::Refresh>(this));
  Refresh();
}

void UIButtonAdaption::OnDestroyed() {
  for (const auto& text : {m_kText, m_kIconTextComp})
    if (text) text->VerticesChanged.Remove(engine::Bind<&UIButtonAdaption::Refresh>(this));
}

void UIButtonAdaption::OnStep() {
  if (std::exchange(m_bRefresh, false)) Refresh();
}

void UIButtonAdaption::Refresh() {
  const bool isRow = dirType == DirectionType::DT_Horizontal;
  if (m_kIconRect) m_kIconRect->SetPivot(middle);
  if (m_kText) {
    m_kText->SetAlignment(isRow ? engine::Anchor::MiddleLeft : engine::Anchor::MiddleCenter);
    m_kText->GetRect().SetPivot(middle);
  }
  if (m_kIconRect) SetAnchors(*m_kIconRect, middle, middle);
  if (!m_kText) return;

  RectTransform& label = m_kText->GetRect();
  const Vector2 preferred{m_kText->PreferredWidth(), m_kText->PreferredHeight()};
  if (!m_kIconRect) {
    SetAnchors(label, {0, 0}, {1, 1});
    label.SetAnchoredPosition({0, 0});
    label.SetSizeDelta({0, 0});
  } else {
    SetAnchors(label, middle, middle);
    const Vector2 icon = m_kIconRect->Size();
    const Vector2 at = label.AnchoredPosition(), iconAt = m_kIconRect->AnchoredPosition();
    if (isRow) {
      const float total = icon.x + preferred.x + m_fSpace;
      label.SetAnchoredPosition({m_fOffset + (total - preferred.x) / 2, at.y});
      m_kIconRect->SetAnchoredPosition({m_fOffset + (icon.x - total) / 2, iconAt.y});
    } else {
      const float total = icon.y + (preferred.x > 0 ? preferred.y + m_fSpace : 0);
      label.SetAnchoredPosition({at.x, m_fOffset + (total - preferred.y) / 2});
      m_kIconRect->SetAnchoredPosition({iconAt.x, m_fOffset + (icon.y - total) / 2});
    }
  }
  if (!isRow) return;
  const float width = preferred.x + 10;
  label.SetWidth(m_fMaxTextWidth > 0 ? std::min(width, m_fMaxTextWidth) : width);
  label.SetHeight(2 * static_cast<float>(m_kText->FontSize()) + m_kText->LineSpacing());
}

void Describe(engine::Class<UIButtonAdaption>& type) {
  using T = UIButtonAdaption;
  using enum T::DirectionType;
  type.Base<engine::UiPart>()
      .Enum<DT_Vertical, DT_Horizontal>()
      .Field<&T::m_kIconRect>()
      .Field<&T::m_kText>()
      .Field<&T::dirType>()
      .Field<&T::m_fMaxTextWidth>()
      .Field<&T::m_fSpace>()
      .Field<&T::m_fOffset>()
      .Field<&T::m_bRefresh>()
      .Method<&T::Refresh>();
}
