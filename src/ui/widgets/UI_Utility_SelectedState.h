#pragma once

#include <vector>

#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"

// Shows whether an item of a list is selected: the others are grey.
class UI_Utility_SelectedState : public engine::UiPart {
 public:
  void SetSelectedState(bool bSelected);
  bool IsSelected() const { return m_bSelected; }

  std::vector<engine::Ref<engine::Image>> m_kTargetImages;
  std::vector<engine::Ref<engine::Text>> m_kTargetTexts;

 private:
  friend void Describe(engine::Class<UI_Utility_SelectedState>& type);
  bool m_bSelected = false;
};
