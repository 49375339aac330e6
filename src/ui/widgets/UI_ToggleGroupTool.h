#pragma once

#include <vector>

#include "engine/ui/widgets/Toggle.h"

// Shows which tab of its toggle group is on, by the colour of the label and by the arrow below the toggle's
// graphic, "Arrow".
class UI_ToggleGroupTool : public engine::Behaviour {
 private:
  friend void Describe(engine::Class<UI_ToggleGroupTool>& type);

  struct Tab {
    engine::Ref<engine::Toggle> m_kToggle;
    engine::Ref<engine::Graphic> m_kText;     // may be missing
    engine::Ref<engine::Transform> m_kArrow;  // as well
  };

  void OnStarted() override;
  void _onChanged(bool) { _refresh(); }
  void _refresh();

  engine::Color m_kTexIsOnColor{218 / 255.0f, 234 / 255.0f, 248 / 255.0f, 1};
  engine::Color m_kTextNotOnColor{130 / 255.0f, 130 / 255.0f, 130 / 255.0f, 1};
  std::vector<Tab> m_kTabs;
};
