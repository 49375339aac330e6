/*
 * Files the player's attributes by type and gives them out singly or added up into two sums.
 */
#include "stores/player/AS_Attribute.h"

#include <algorithm>

#include "config/LC_DBManager.h"
#include "protocol/Attribute.h"
#include "protocol/Lists.h"
#include "stores/StoreValue.h"

int32_t AS_Attribute::GetAttr(int32_t id) const {
  const auto* attribute = AttributeDic.Find(static_cast<uint32_t>(id));
  return attribute ? static_cast<int32_t>((*attribute)->value) : 0;
}

void AS_Attribute::GetAttr(const std::vector<Protocol::AtttibuteType>& types, int32_t& percent,
                           int32_t& absolute) const {
  // The sums go on from the values passed in, so the caller must set both beforehand and can add
  // up over several calls. They are kept in 64 bits and clamped at the end: 2147483000 plus 1000
  // gives 2147483647 instead of overflowing.
  int64_t percentSum = percent, absoluteSum = absolute;
  for (const Protocol::AtttibuteType type : types) {
    const auto id = static_cast<int32_t>(type);
    // The row decides which sum an attribute goes into, with AdditionType 0 for the absolute one.
    // A type without a row is left out.
    if (const auto* bonus = LC_DBManager::Instance()->m_kCSVBuff->GetEntryPtr(id))
      (bonus->AdditionType != 0 ? percentSum : absoluteSum) += GetAttr(id);
  }
  percent = static_cast<int32_t>(std::clamp<int64_t>(percentSum, INT32_MIN, INT32_MAX));
  absolute = static_cast<int32_t>(std::clamp<int64_t>(absoluteSum, INT32_MIN, INT32_MAX));
}

bool AS_Attribute::_takeAnswer(const NW_DataForm& form) {
  const auto attributes = TakeValue<Protocol::ST_AttributeList_PB>(form, "as_attr");
  if (!attributes) return false;
  AttributeDic = Protocol::FileBy(&Protocol::ST_Attribute_PB::type, attributes->list);
  return true;
}
