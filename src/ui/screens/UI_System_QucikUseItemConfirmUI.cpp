#include "ui/screens/UI_System_QucikUseItemConfirmUI.h"

#include <algorithm>

#include "city/jobs/UI_Component_Acceleration.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "stores/economy/AS_Item.h"
#include "ui/core/UI_SpriteManager.h"
#include "util/UT_Math.h"

// How much one item gives: "addcash=2 5 0 1000", "reducetime=3600". 0 for other functions.
static int32_t AmountOf(std::string_view function) {
  const auto parts = engine::Split(function, '=');
  if (parts.size() < 2) return 0;
  if (parts[0] == "reducetime") return UT_Math::ParseInt(parts[1]);
  const auto values = engine::Split(parts[1], ' ');
  return parts[0] == "addcash" && values.size() > 3 ? UT_Math::ParseInt(values[3]) : 0;
}

void UI_System_QucikUseItemConfirmUI::SetData(const CF_ItemList::DataEntry& kItem, uint64_t ulShortfall) {
  m_iItemID = kItem.ID;
  m_kItemNameText->SetContent(UI_Component_Acceleration::TextOf(kItem.ItemName));
  m_kItemDesText->SetContent(UI_Component_Acceleration::TextOf(kItem.ItemDes));
  m_kItemIcon->SetSprite(
      UI_SpriteManager::Instance()->LoadAtlasSprite("CommonAtlas", std::string(kItem.ItemIcon)));

  const engine::Ref<AS_Item> items = Store<AS_Item>();
  const AS_Item::DataEntry* owned = items ? items->FindDataEntry(kItem.ID) : nullptr;
  if (!owned) return;
  m_iMaxNum = std::max(owned->m_iItemCount, 0);
  const int32_t amount = AmountOf(kItem.ItemFunction);
  const uint64_t wanted = amount > 0 ? ulShortfall / static_cast<uint64_t>(amount) : 1;
  _setCount(static_cast<int64_t>(std::clamp<uint64_t>(wanted, 1, std::numeric_limits<int32_t>::max())));
}

void UI_System_QucikUseItemConfirmUI::_setCount(int64_t iCount) {
  m_iCurNum = static_cast<int32_t>(std::clamp<int64_t>(iCount, 0, m_iMaxNum));
  m_kInputFlied->SetContent(engine::ToText(m_iCurNum));
  _showCount();
}

void UI_System_QucikUseItemConfirmUI::_showCount() {
  m_kItemCountText->SetContent(engine::ToText(m_iCurNum));
  m_kItemNumSlider->SetValueQuietly(
      m_iMaxNum > 0 ? static_cast<float>(m_iCurNum) / static_cast<float>(m_iMaxNum) : 0);
}

void UI_System_QucikUseItemConfirmUI::OnInput() {
  const int32_t typed = UT_Math::ParseInt(m_kInputFlied->Content());
  if (typed < 0) m_kInputFlied->SetContent("0");
  m_iCurNum = std::clamp(typed, 0, m_iMaxNum);
  _showCount();
}

void UI_System_QucikUseItemConfirmUI::RefreshUIOnSlide() {
  const double fraction = std::clamp(m_kItemNumSlider->Value(), 0.0f, 1.0f);
  m_iCurNum = static_cast<int32_t>(fraction * m_iMaxNum);
  m_kInputFlied->SetContent(engine::ToText(m_iCurNum));
  m_kItemCountText->SetContent(engine::ToText(m_iCurNum));
}

void UI_System_QucikUseItemConfirmUI::OnButtonHideConfirm() {
  Owner()->SetActive(false);
}

void Describe(engine::Class<UI_System_QucikUseItemConfirmUI>& type) {
  using T = UI_System_QucikUseItemConfirmUI;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kItemNameText>()
      .Field<&T::m_kItemDesText>()
      .Field<&T::m_kItemIcon>()
      .Field<&T::m_kItemCountText>()
      .Field<&T::m_kInputFlied>()
      .Field<&T::m_kItemNumSlider>()
      .Method<&T::IncreaseSliderValue>()
      .Method<&T::DecreaseSliderValue>()
      .Method<&T::OnInput>()
      .Method<&T::RefreshUIOnSlide>()
      .Method<&T::OnButtonHideConfirm>();
}
