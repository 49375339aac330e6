#pragma once

#include <vector>

#include "city/jobs/LC_LocalAction_Base.h"

// Wounded units are healed. Each of the city's hospitals shows the bar.
class LC_LocalAction_Cure : public LC_LocalAction_Base {
 public:
  ~LC_LocalAction_Cure() override { LC_LocalAction_Cure::_hideUI_Progress(); }

  bool UpdateAction() override;
  bool IsShowAction() const override { return !m_kUI_ProgressList.empty(); }
  bool CanShowAction() const override { return _isCityShown(); }
  std::string GetActionDescribtion() const override { return "Curing Units"; }

 private:
  void _showUI_Progress() override;
  void _hideUI_Progress() override;

  std::vector<engine::Ref<UI_BuildingEmptyProgress>> m_kUI_ProgressList;
};
