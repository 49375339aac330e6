#pragma once

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "ui/core/UI_Base.h"

// A number that the player types or changes in steps. The screen binds the handlers to the widgets.
class UI_SelectionEntry : public UI_Base {
 public:
  // A maximum that isn't above the minimum means no limit.
  void Init(uint64_t ulDefault, uint64_t ulMax, uint64_t ulMin, uint64_t ulStep);
  uint64_t GetInoutValue() const { return m_ulInputValue; }
  void SetEnable(bool bEnable);

  void OnPreButtonHandler();
  void OnNextButtonHandler();
  void OnInoutChanged();

  engine::Ref<engine::Button> m_kPreButton, m_kNextButton;
  engine::Ref<engine::InputField> m_kInputField;

 private:
  friend void Describe(engine::Class<UI_SelectionEntry>& type);

  bool _hasLimit() const { return m_ulMaxValue > m_ulMinValue; }
  uint64_t _typed() const;  // 0 for anything but a number
  void _setValue(uint64_t ulValue);
  void _refreshButtons();

  uint64_t m_ulDefaultValue = 0;
  uint64_t m_ulMaxValue = 0;
  uint64_t m_ulMinValue = 0;
  uint64_t m_ulStepValue = 0;
  uint64_t m_ulInputValue = 0;
};
