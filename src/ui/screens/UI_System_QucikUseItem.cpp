#include "ui/screens/UI_System_QucikUseItem.h"

#include "app/GameMain.h"
#include "city/jobs/UI_Component_Acceleration.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "stores/economy/AS_Resource.h"
#include "ui/core/UI_GlobalParameters.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/helpers/UI_Helper.h"

using engine::Ref;

void UI_System_QucikUseItem::OnShow(const engine::Value::List& args) {
  UI_Base::OnShow(args);
  const auto type = engine::FromValue<int32_t>(UI_GlobalParameters::GetGlobalParameter("QuickUseItemType"));
  m_iTargetCount =
      engine::FromValue<uint64_t>(UI_GlobalParameters::GetGlobalParameter("QuickUseItemTargetCount"));
  m_iCurCount = GameMain::Instance()->m_kAS_Resource->GetCash(type);
  m_kTargetCashIcon->SetSprite(
      UI_SpriteManager::Instance()->LoadAtlasSprite("CommonAtlas", UI_Helper::GetCashIconName(type)));
  m_kTargetCashText->SetContent(
      engine::Concat("<color=#ff0000>", m_iCurCount, "</color> / ", m_iTargetCount));
  _showItems(type);
}

void UI_System_QucikUseItem::_showItems(int32_t iCashType) {
  OnHide();  // it may be shown a second time
  const auto items = LC_DBHelper::GetItemEntryListByItemSubType(iCashType);
  for (const CF_ItemList::DataEntry* item : items) {
    const auto entry =
        UI_Manager::Instance()->LoadUIComponent<UI_Component_Acceleration>("UI_COMPONENT_SPEEDUP");
    if (!entry) continue;
    entry->GetTransform().SetParent(&m_kCurGrid->GetTransform(), false);
    entry->SetData(*item);
    entry->m_kItemAcceletionHandler = engine::Bind<&UI_System_QucikUseItem::OnBtn_OpenConfirmUI>(this);
    m_kItemList.push_back(entry);
  }
  UI_Helper::ResetGridSize(m_kCurGrid, false, static_cast<int32_t>(items.size()), 0);
  m_kCurGrid->Owner()->SetActive(false);
  m_kCurGrid->Owner()->SetActive(true);
}

void UI_System_QucikUseItem::OnHide() {
  for (const Ref<UI_Component_Acceleration>& entry : std::exchange(m_kItemList, {}))
    UI_Manager::Instance()->UnLoadUIComponent(entry);
}

void UI_System_QucikUseItem::OnClose() {
  OnHide();
  UI_Base::OnClose();
}

void UI_System_QucikUseItem::CloseBtnClick() {
  UI_Manager::Instance()->UnLoadTopUI();
}

void UI_System_QucikUseItem::OnBtn_OpenConfirmUI(const CF_ItemList::DataEntry* kItem) {
  m_kConfirmUI->Owner()->SetActive(true);
  m_kConfirmUI->SetData(*kItem, m_iTargetCount > m_iCurCount ? m_iTargetCount - m_iCurCount : 0);
}

void UI_System_QucikUseItem::OnBtn_HideConfirmUI() {
  m_kConfirmUI->Owner()->SetActive(false);
}

void Describe(engine::Class<UI_System_QucikUseItem>& type) {
  using T = UI_System_QucikUseItem;
  type.Base<UI_Base>()
      .Field<&T::m_kTargetCashIcon>("m_kTargetCashIcon")
      .Field<&T::m_kTargetCashText>("m_kTargetCashText")
      .Field<&T::m_kConfirmUI>("m_kConfirmUI")
      .Field<&T::m_kCurGrid>("m_kCurGrid")
      .Method<&T::CloseBtnClick>("CloseBtnClick")
      .Method<&T::OnBtn_HideConfirmUI>("OnBtn_HideConfirmUI")
      .Method<&T::OnBtn_ComfirmUseItem>("OnBtn_ComfirmUseItem");
}
