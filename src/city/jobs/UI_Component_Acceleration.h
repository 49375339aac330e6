#pragma once

#include <string>

#include "config/Tables.h"
#include "engine/core/Callback.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "ui/core/UI_Base.h"

// An item that can be used, in a list of such items. Its owner gives the handler.
class UI_Component_Acceleration : public UI_Base {
 public:
  using Item = CF_ItemList::DataEntry;

  void SetData(const Item& kItem);
  void ClickHandler();  // bound in the layout

  engine::Callback<void(const Item*)> m_kItemAcceletionHandler;

  // The tables hold the ids of names and descriptions as digits.
  static std::string TextOf(std::string_view kCell);

 private:
  friend void Describe(engine::Class<UI_Component_Acceleration>& type);

  engine::Ref<engine::Text> m_kItemNameText, m_kItemDesText, m_kItemCountText;
  engine::Ref<engine::Image> m_kItemIcon;
  engine::Ref<engine::Button> m_kCanUseButton, m_kBuyButton;
  const Item* m_kCurItemData = nullptr;
};
