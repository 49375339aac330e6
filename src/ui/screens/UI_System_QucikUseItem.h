#pragma once

#include <vector>

#include "engine/ui/layout/LayoutGroups.h"
#include "ui/screens/UI_System_QucikUseItemConfirmUI.h"

class UI_Component_Acceleration;

// The player lacks some currency: shows how much, and the items that give it. Who opens it has set the global
// parameters "QuickUseItemType", the currency, and "QuickUseItemTargetCount", the amount that is needed.
class UI_System_QucikUseItem : public UI_Base {
 public:
  void OnShow(const engine::Value::List& args) override;
  void OnHide() override;
  void OnClose() override;

  // ---- Bound in the layout
  void CloseBtnClick();
  void OnBtn_HideConfirmUI();
  void OnBtn_ComfirmUseItem();

  void OnBtn_OpenConfirmUI(const CF_ItemList::DataEntry* kItem);

 private:
  friend void Describe(engine::Class<UI_System_QucikUseItem>& type);

  void _showItems();
  void _refreshUI();  // also when the server tells of the player's money or items

  engine::Ref<engine::Image> m_kTargetCashIcon;
  engine::Ref<engine::Text> m_kTargetCashText;
  engine::Ref<UI_System_QucikUseItemConfirmUI> m_kConfirmUI;
  engine::Ref<engine::GridGroup> m_kCurGrid;
  std::vector<engine::Ref<UI_Component_Acceleration>> m_kItemList;
  std::vector<const CF_ItemList::DataEntry*> m_kItemDataList;  // what they show
  int32_t m_iCashType = 0;
  uint64_t m_iCurCount = 0, m_iTargetCount = 0;
};
