#include "city/troops/UI_System_Building_UnitTotalInfo.h"

#include "engine/core/Class.h"
#include "engine/scene/RectTransform.h"
#include "stores/army/AS_Unit.h"
#include "ui/core/UI_Manager.h"
#include "ui/widgets/UI_Component_UnitInfo.h"
#include "ui/widgets/UI_TeamConfigButton.h"

using engine::Ref;

void UI_System_Building_UnitTotalInfo::OnShow(const engine::Value::List& args) {
  UI_Base::OnShow(args);
  _refresh();
}

void UI_System_Building_UnitTotalInfo::CloseBtnClick() {
  UI_Manager::Instance()->UnLoadTopUI();
}

void UI_System_Building_UnitTotalInfo::_refresh() {
  for (const auto& item : std::exchange(m_kUnitInfoComponentList, {}))
    UI_Manager::Instance()->UnLoadUIComponent(item.Get());
  if (Store<AS_Unit>()) {
    m_kUnitScrollViewNode->Owner()->SetActive(false);
    m_kUnitScrollViewNode->Owner()->SetActive(true);
  }
  _stackItems();
  for (const auto& button : m_kTeamConfigButtonList) button->SetTeamConfigButton();
}

void UI_System_Building_UnitTotalInfo::_stackItems() {
  constexpr float gap = 10;
  float height = 0;
  for (const auto& item : m_kUnitInfoComponentList) {
    item->GetTransform().SetLocalPosition({0, -height, 0});
    item->GetTransform().SetLocalRotation({});
    height += float(item->Height());
  }
  if (!m_kUnitInfoComponentList.empty()) height += gap * float(m_kUnitInfoComponentList.size() - 1);
  m_kUnitScrollViewNode->SetSizeDelta({m_kUnitScrollViewNode->SizeDelta().x, height});
}

Ref<UI_Component_UnitInfo> UI_System_Building_UnitTotalInfo::_createItem(engine::Transform* parent) {
  const auto item = UI_Manager::Instance()->LoadUIComponent<UI_Component_UnitInfo>("UI_COMPONENT_UNIT_INFO");
  if (item) item->GetTransform().SetParent(parent, false);
  return item;
}

void Describe(engine::Class<UI_System_Building_UnitTotalInfo>& type) {
  using T = UI_System_Building_UnitTotalInfo;
  type.Base<UI_Base>()
      .Field<&T::m_kUnitScrollViewNode>()
      .Field<&T::m_kTeamConfigButtonList>()
      .Method<&T::CloseBtnClick>();
}
