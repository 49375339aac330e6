#pragma once

#include <vector>

#include "ui/core/UI_Base.h"

namespace engine {
class RectTransform;
}
class UI_Component_UnitInfo;
class UI_TeamConfigButton;

// The screen of the player's troops, with the buttons of his saved line-ups. Nothing fills its list.
class UI_System_Building_UnitTotalInfo : public UI_Base {
 public:
  void OnShow(const engine::Value::List& args) override;

  // ---- Bound in the layout
  void CloseBtnClick();

 private:
  friend void Describe(engine::Class<UI_System_Building_UnitTotalInfo>& type);

  void OnStep() override { _refresh(); }
  void _refresh();
  void _stackItems();
  engine::Ref<UI_Component_UnitInfo> _createItem(engine::Transform* parent);

  engine::Ref<engine::RectTransform> m_kUnitScrollViewNode;
  std::vector<engine::Ref<UI_TeamConfigButton>> m_kTeamConfigButtonList;
  std::vector<engine::Ref<UI_Component_UnitInfo>> m_kUnitInfoComponentList;
};
