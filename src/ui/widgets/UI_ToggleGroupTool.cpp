#include "ui/widgets/UI_ToggleGroupTool.h"

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/text/Text.h"

void UI_ToggleGroupTool::OnStarted() {
  for (const auto& toggle : Owner()->GetAllBelow<engine::Toggle>(true)) {
    toggle->Changed.Add(engine::Bind<&UI_ToggleGroupTool::_onChanged>(this));
    const engine::Graphic* mark = toggle->OnGraphic();
    m_kTabs.push_back({toggle, toggle->Owner()->GetBelow<engine::Text>(true),
                       mark ? mark->GetTransform().Child("Arrow") : nullptr});
  }
  _refresh();
}

void UI_ToggleGroupTool::_refresh() {
  for (const Tab& tab : m_kTabs) {
    const bool isOn = tab.m_kToggle && tab.m_kToggle->IsOn();
    if (tab.m_kArrow) tab.m_kArrow->Owner()->SetActive(isOn);
    if (tab.m_kText) tab.m_kText->SetColor(isOn ? m_kTexIsOnColor : m_kTextNotOnColor);
  }
}

void Describe(engine::Class<UI_ToggleGroupTool>& type) {
  using T = UI_ToggleGroupTool;
  type.Base<engine::Behaviour>().Field<&T::m_kTexIsOnColor>().Field<&T::m_kTextNotOnColor>();
}
