#include "ui/widgets/UI_SelectionEntry.h"

#include <algorithm>

#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "ui/helpers/UI_Helper.h"
#include "util/UT_Math.h"

void UI_SelectionEntry::Init(uint64_t ulDefault, uint64_t ulMax, uint64_t ulMin, uint64_t ulStep) {
  m_ulDefaultValue = ulDefault;
  m_ulMaxValue = ulMax;
  m_ulMinValue = ulMin;
  m_ulStepValue = ulStep;
  _setValue(ulDefault);
}

void UI_SelectionEntry::SetEnable(bool bEnable) {
  UI_Helper::SetActive(m_kPreButton->Owner(), bEnable);
  UI_Helper::SetActive(m_kNextButton->Owner(), bEnable);
  m_kInputField->SetEnabled(bEnable);
}

uint64_t UI_SelectionEntry::_typed() const {
  return UT_Math::ParseULong(m_kInputField->Content());
}

// Stored first, for the field tells of the change at once.
void UI_SelectionEntry::_setValue(uint64_t ulValue) {
  m_ulInputValue = ulValue;
  m_kInputField->SetContent(engine::ToText(ulValue));
  _refreshButtons();
}

void UI_SelectionEntry::_refreshButtons() {
  UI_Helper::SetButtonState(m_kPreButton, m_ulMinValue < m_ulInputValue);
  UI_Helper::SetButtonState(m_kNextButton, !_hasLimit() || m_ulInputValue < m_ulMaxValue);
}

void UI_SelectionEntry::OnPreButtonHandler() {
  const uint64_t typed = _typed();
  _setValue(std::max(typed - std::min(typed, m_ulStepValue), m_ulMinValue));
}

void UI_SelectionEntry::OnNextButtonHandler() {
  const uint64_t limit = _hasLimit() ? m_ulMaxValue : UINT64_MAX;
  const uint64_t typed = std::min(_typed(), limit);
  _setValue(typed + std::min(m_ulStepValue, limit - typed));
}

void UI_SelectionEntry::OnInoutChanged() {
  if (m_kInputField->Content().empty()) {
    m_ulInputValue = m_ulDefaultValue;
    UI_Helper::SetInputFieldDefaultText(m_kInputField, engine::ToText(m_ulDefaultValue));
    return _refreshButtons();
  }
  const uint64_t typed = _typed();
  if (typed == m_ulInputValue) return;
  _setValue(std::max(_hasLimit() ? std::min(typed, m_ulMaxValue) : typed, m_ulMinValue));
}

void Describe(engine::Class<UI_SelectionEntry>& type) {
  using T = UI_SelectionEntry;
  type.Base<UI_Base>()
      .Scriptable()
      .Field<&T::m_kPreButton>()
      .Field<&T::m_kNextButton>()
      .Field<&T::m_kInputField>()
      .Method<&T::Init>()
      .Method<&T::GetInoutValue>()
      .Method<&T::SetEnable>()
      .Method<&T::OnPreButtonHandler>()
      .Method<&T::OnNextButtonHandler>()
      .Method<&T::OnInoutChanged>();
}
