#include "city/jobs/UI_Component_Acceleration.h"

#include "city/jobs/LC_LocalAction_Base.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "protocol/Common.h"
#include "stores/city/AS_LocalAction.h"
#include "stores/economy/AS_Item.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/helpers/UI_Helper.h"

std::string UI_Component_Acceleration::TextOf(std::string_view kCell) {
  const auto id = engine::ReadNumber<int32_t>(kCell);
  return id ? LC_DBHelper::GetString(*id) : std::string(kCell);
}

void UI_Component_Acceleration::SetData(const Item& kItem) {
  m_bSpecialCashAcceleration = false;
  m_kCurItemData = &kItem;
  const int32_t count = Store<AS_Item>()->GetItemCount(kItem.ID);
  const char* color = count < 1 ? "<color=red>" : "<color=white>";
  _show(TextOf(kItem.ItemName), TextOf(kItem.ItemDes), engine::Concat(color, count, "</color>"),
        std::string(kItem.ItemIcon));
  _showOnly(count < 1 ? m_kBuyButton : m_kCanUseButton);
}

void UI_Component_Acceleration::SetData(uint64_t ulActionID) {
  m_bSpecialCashAcceleration = true;
  m_kCurItemData = nullptr;
  m_kAction = Store<AS_LocalAction>()->FindAction(static_cast<uint32_t>(ulActionID));
  m_bFoundAction = m_kAction;
  constexpr auto premium = static_cast<int32_t>(Protocol::CashType::CASH_TYPE_100);
  const std::string cash = UI_Helper::GetCashName(premium);
  _show(cash + " Acceleration", "Using the " + cash + " to finish this queen immedielty", "",
        UI_Helper::GetCashIconName(premium));
  m_kAccelerationTimeText->SetContent("");
  _showOnly(m_kSpecialCashButton);
}

void UI_Component_Acceleration::_show(const std::string& kName, const std::string& kDescription,
                                      const std::string& kCount, const std::string& kIcon) {
  m_kItemNameText->SetContent(kName);
  m_kItemDesText->SetContent(kDescription);
  m_kItemCountText->SetContent(kCount);
  m_kItemIcon->SetSprite(UI_SpriteManager::Instance()->LoadAtlasSprite("CommonAtlas", kIcon));
}

void UI_Component_Acceleration::_showOnly(const engine::Ref<engine::Button>& kButton) {
  for (const auto& each : {m_kCanUseButton, m_kBuyButton, m_kSpecialCashButton})
    each->Owner()->SetActive(each == kButton);
}

void UI_Component_Acceleration::OnStep() {
  if (!m_bSpecialCashAcceleration) return;
  const uint64_t price = m_kAction ? m_kAction->GetActionLeftTime() : 0;
  m_kSpecialIconCostText->SetContent(m_bFoundAction ? engine::ToText(price) : "Finished");
  m_kCostIcon->Owner()->SetActive(m_bFoundAction);
}

void UI_Component_Acceleration::ClickHandler() {
  if (m_bSpecialCashAcceleration)
    m_kCashAcceletionHandler();
  else
    m_kItemAcceletionHandler(m_kCurItemData);
}

void Describe(engine::Class<UI_Component_Acceleration>& type) {
  using T = UI_Component_Acceleration;
  type.Base<UI_Base>()
      .Field<&T::m_kItemNameText>()
      .Field<&T::m_kItemDesText>()
      .Field<&T::m_kItemCountText>()
      .Field<&T::m_kAccelerationTimeText>()
      .Field<&T::m_kItemIcon>()
      .Field<&T::m_kCanUseButton>()
      .Field<&T::m_kBuyButton>()
      .Field<&T::m_kSpecialCashButton>()
      .Field<&T::m_kBuyCostText>()
      .Field<&T::m_kSpecialIconCostText>()
      .Field<&T::m_kCostIcon>()
      .Method<engine::Overload<const T::Item&>(&T::SetData)>()
      .Method<engine::Overload<uint64_t>(&T::SetData)>()
      .Method<&T::ClickHandler>();
}
