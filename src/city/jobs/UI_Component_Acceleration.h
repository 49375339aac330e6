#pragma once

#include <string>

#include "config/Tables.h"
#include "engine/core/Callback.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "ui/core/UI_Base.h"

class LC_LocalAction_Base;

// An entry of a list of what ends a job sooner or gives a currency: an item that can be used, or the premium
// currency, which ends a job at once. Its owner gives the handlers.
class UI_Component_Acceleration : public UI_Base {
 public:
  using Item = CF_ItemList::DataEntry;

  void SetData(const Item& kItem);
  void SetData(uint64_t ulActionID);  // the premium currency, for this job
  void ClickHandler();                // bound in the layout

  engine::Callback<void(const Item*)> m_kItemAcceletionHandler;
  engine::Callback<void()> m_kCashAcceletionHandler;

  // The tables hold the ids of names and descriptions as digits.
  static std::string TextOf(std::string_view kCell);

 private:
  friend void Describe(engine::Class<UI_Component_Acceleration>& type);

  void OnStep() override;  // keeps the price of the job up to date

  void _show(const std::string& kName, const std::string& kDescription, const std::string& kCount,
             const std::string& kIcon);
  void _showOnly(const engine::Ref<engine::Button>& kButton);

  engine::Ref<engine::Text> m_kItemNameText, m_kItemDesText, m_kItemCountText, m_kAccelerationTimeText;
  engine::Ref<engine::Image> m_kItemIcon;
  engine::Ref<engine::Button> m_kCanUseButton, m_kBuyButton, m_kSpecialCashButton;
  engine::Ref<engine::Text> m_kSpecialIconCostText, m_kBuyCostText;
  engine::Ref<engine::Image> m_kCostIcon;
  const Item* m_kCurItemData = nullptr;
  bool m_bSpecialCashAcceleration = false;
  engine::Ref<LC_LocalAction_Base> m_kAction;  // null once it has ended
  bool m_bFoundAction = false;
};
