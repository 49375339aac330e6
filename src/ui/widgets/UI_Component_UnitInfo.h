#pragma once

#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "ui/core/UI_Base.h"

namespace Protocol {
enum class UnitType : int32_t;
}

// One kind of units within the panel.
class UI_Component_Info_UnitDetail : public UI_Base {
 public:
  void SetData(int32_t iLevel, int32_t iUnitID, int32_t iCount);

 private:
  friend void Describe(engine::Class<UI_Component_Info_UnitDetail>& type);

  engine::Ref<engine::Text> m_kLevelText, m_kCountText;
  engine::Ref<engine::Image> m_kUnitIcon;
};

// The units of a type and level that the player has at home. Who shows several panels places them by their
// heights.
class UI_Component_UnitInfo : public UI_Base {
 public:
  void SetData(int32_t level, Protocol::UnitType type);
  int32_t Height() const { return m_iHeight; }

 private:
  friend void Describe(engine::Class<UI_Component_UnitInfo>& type);

  static constexpr size_t m_iDetailItemCountPerRow = 4;

  std::vector<engine::Ref<UI_Component_Info_UnitDetail>> m_kDetailInfoComponetList;
  engine::Ref<engine::Image> m_kBg;
  engine::OrderedMap<int32_t, int32_t> m_kCurLevelUnitDataMap;  // how many, by the ids of units
  int32_t m_iHeight = 0;
};
