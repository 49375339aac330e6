#pragma once

#include "config/Tables.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Slider.h"
#include "ui/core/UI_Base.h"

// How many of an item shall be used?
class UI_System_QucikUseItemConfirmUI : public engine::Behaviour {
 public:
  // Proposes as many as cover what is lacking, as far as the player has them.
  void SetData(const CF_ItemList::DataEntry& kItem, uint64_t ulShortfall);

  int32_t ItemID() const { return m_iItemID; }
  int32_t CurNum() const { return m_iCurNum; }

  // ---- Bound in the layout
  void IncreaseSliderValue() { _setCount(m_iCurNum + 1); }
  void DecreaseSliderValue() { _setCount(m_iCurNum - 1); }
  void OnInput();
  void RefreshUIOnSlide();
  void OnButtonHideConfirm();

 private:
  friend void Describe(engine::Class<UI_System_QucikUseItemConfirmUI>& type);

  void _setCount(int64_t iCount);
  void _showCount();

  engine::Ref<engine::Text> m_kItemNameText, m_kItemDesText, m_kItemCountText;
  engine::Ref<engine::Image> m_kItemIcon;
  engine::Ref<engine::InputField> m_kInputFlied;
  engine::Ref<engine::Slider> m_kItemNumSlider;  // 0 to 1
  int32_t m_iItemID = 0;
  int32_t m_iCurNum = 0;
  int32_t m_iMaxNum = 1;  // that the player has
};
