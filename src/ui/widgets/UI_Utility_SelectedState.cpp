#include "ui/widgets/UI_Utility_SelectedState.h"

#include "engine/core/Class.h"

void UI_Utility_SelectedState::SetSelectedState(bool bSelected) {
  m_bSelected = bSelected;
  const engine::Color color = bSelected ? engine::Color::White() : engine::Color{0.5f, 0.5f, 0.5f, 1};
  for (const auto& image : m_kTargetImages) image->SetColor(color);
  for (const auto& text : m_kTargetTexts) text->SetColor(color);
}

void Describe(engine::Class<UI_Utility_SelectedState>& type) {
  using T = UI_Utility_SelectedState;
  type.Base<engine::UiPart>()
      .Field<&T::m_kTargetImages>()
      .Field<&T::m_kTargetTexts>()
      .Field<&T::m_bSelected>()
      .Method<&T::SetSelectedState>();
}
