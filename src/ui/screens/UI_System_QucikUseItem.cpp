#include "ui/screens/UI_System_QucikUseItem.h"

#include "city/jobs/UI_Component_Acceleration.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "net/NW_Request.h"
#include "stores/economy/AS_Item.h"
#include "stores/economy/AS_Resource.h"
#include "ui/core/UI_GlobalParameters.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/helpers/UI_Helper.h"

using engine::Ref;

void UI_System_QucikUseItem::OnShow(const engine::Value::List& args) {
  UI_Base::OnShow(args);
  m_iCashType = engine::FromValue<int32_t>(UI_GlobalParameters::GetGlobalParameter("QuickUseItemType"));
  m_iTargetCount =
      engine::FromValue<uint64_t>(UI_GlobalParameters::GetGlobalParameter("QuickUseItemTargetCount"));
  m_kTargetCashIcon->SetSprite(
      UI_SpriteManager::Instance()->LoadAtlasSprite("CommonAtlas", UI_Helper::GetCashIconName(m_iCashType)));
  _showItems();
  _refreshUI();
  Store<AS_Resource>()->OnDataChange.Add(engine::Bind<&UI_System_QucikUseItem::_refreshUI>(this));
  Store<AS_Item>()->AddNotify(engine::Bind<&UI_System_QucikUseItem::_refreshUI>(this));
}

void UI_System_QucikUseItem::_refreshUI() {
  m_iCurCount = Store<AS_Resource>()->GetCash(m_iCashType);
  m_kTargetCashText->SetContent(
      engine::Concat("<color=#ff0000>", m_iCurCount, "</color> / ", m_iTargetCount));
  for (size_t i = 0; i < m_kItemList.size(); ++i) m_kItemList[i]->SetData(*m_kItemDataList[i]);
}

void UI_System_QucikUseItem::_showItems() {
  OnHide();  // it may be shown a second time
  const auto items = LC_DBHelper::GetItemEntryListByItemSubType(m_iCashType);
  for (const CF_ItemList::DataEntry* item : items) {
    const auto entry =
        UI_Manager::Instance()->LoadUIComponent<UI_Component_Acceleration>("UI_COMPONENT_SPEEDUP");
    if (!entry) continue;
    entry->GetTransform().SetParent(&m_kCurGrid->GetTransform(), false);
    entry->m_kItemAcceletionHandler = engine::Bind<&UI_System_QucikUseItem::OnBtn_OpenConfirmUI>(this);
    m_kItemList.push_back(entry);
    m_kItemDataList.push_back(item);
  }
  UI_Helper::ResetGridSize(m_kCurGrid, false, static_cast<int32_t>(items.size()), 0);
  m_kCurGrid->Owner()->SetActive(false);
  m_kCurGrid->Owner()->SetActive(true);
}

void UI_System_QucikUseItem::OnHide() {
  for (const Ref<UI_Component_Acceleration>& entry : std::exchange(m_kItemList, {}))
    UI_Manager::Instance()->UnLoadUIComponent(entry);
  m_kItemDataList.clear();
}

void UI_System_QucikUseItem::OnClose() {
  OnHide();
  UI_Base::OnClose();
}

void UI_System_QucikUseItem::CloseBtnClick() {
  const Ref<UI_Manager> screens = UI_Manager::Instance();
  screens->UnLoadUISystem(screens->IdOf(Owner()));  // it need not be the topmost
}

void UI_System_QucikUseItem::OnBtn_OpenConfirmUI(const CF_ItemList::DataEntry* kItem) {
  m_kConfirmUI->Owner()->SetActive(true);
  m_kConfirmUI->SetData(*kItem, m_iTargetCount > m_iCurCount ? m_iTargetCount - m_iCurCount : 0);
}

void UI_System_QucikUseItem::OnBtn_HideConfirmUI() {
  m_kConfirmUI->Owner()->SetActive(false);
}

void UI_System_QucikUseItem::OnBtn_ComfirmUseItem() {
  OnBtn_HideConfirmUI();
  const int32_t id = m_kConfirmUI->ItemID(), count = m_kConfirmUI->CurNum();
  if (count < 1 || count > Store<AS_Item>()->GetItemCount(id)) return;
  NW_Request::Send("useitem", {NW_Param::UInt("itemid", id), NW_Param::UInt("num", count)});
}

void Describe(engine::Class<UI_System_QucikUseItem>& type) {
  using T = UI_System_QucikUseItem;
  type.Base<UI_Base>()
      .Field<&T::m_kTargetCashIcon>()
      .Field<&T::m_kTargetCashText>()
      .Field<&T::m_kConfirmUI>()
      .Field<&T::m_kCurGrid>()
      .Method<&T::CloseBtnClick>()
      .Method<&T::OnBtn_HideConfirmUI>()
      .Method<&T::OnBtn_ComfirmUseItem>();
}
