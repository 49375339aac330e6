#include "city/jobs/UI_Component_Acceleration.h"

#include "app/GameMain.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "stores/economy/AS_Item.h"
#include "ui/core/UI_SpriteManager.h"

std::string UI_Component_Acceleration::TextOf(std::string_view kCell) {
  const auto id = engine::ReadNumber<int32_t>(kCell);
  return id ? LC_DBHelper::GetString(*id) : std::string(kCell);
}

void UI_Component_Acceleration::SetData(const Item& kItem) {
  m_kCurItemData = &kItem;
  m_kItemNameText->SetContent(TextOf(kItem.ItemName));
  m_kItemDesText->SetContent(TextOf(kItem.ItemDes));
  const int32_t count = GameMain::Instance()->m_kAS_Item->GetItemCount(kItem.ID);
  const char* color = count < 1 ? "<color=red>" : "<color=white>";
  m_kItemCountText->SetContent(engine::Concat(color, count, "</color>"));
  m_kItemIcon->SetSprite(
      UI_SpriteManager::Instance()->LoadAtlasSprite("CommonAtlas", std::string(kItem.ItemIcon)));
  m_kCanUseButton->Owner()->SetActive(count >= 1);
  m_kBuyButton->Owner()->SetActive(count < 1);
}

void UI_Component_Acceleration::ClickHandler() {
  m_kItemAcceletionHandler(m_kCurItemData);
}

void Describe(engine::Class<UI_Component_Acceleration>& type) {
  using T = UI_Component_Acceleration;
  type.Base<UI_Base>()
      .Field<&T::m_kItemNameText>("m_kItemNameText")
      .Field<&T::m_kItemDesText>("m_kItemDesText")
      .Field<&T::m_kItemCountText>("m_kItemCountText")
      .Field<&T::m_kItemIcon>("m_kItemIcon")
      .Field<&T::m_kCanUseButton>("m_kCanUseButton")
      .Field<&T::m_kBuyButton>("m_kBuyButton")
      .Method<&T::ClickHandler>("ClickHandler");
}
