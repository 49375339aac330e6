#pragma once

#include <vector>

#include "engine/core/OrderedMap.h"
#include "stores/AS_Base.h"

namespace Protocol {
enum class AtttibuteType : int32_t;
struct ST_Attribute_PB;
}  // namespace Protocol

// What raises the player's buildings, units and jobs above their plain values.
class AS_Attribute : public AS_Base {
 public:
  // 0 when the player doesn't have it.
  int32_t GetAttr(int32_t id) const;
  // Adds up attributes: those in 1/10000 and the plain amounts.
  void GetAttr(const std::vector<Protocol::AtttibuteType>& types, int32_t& percent, int32_t& absolute) const;

  void ReUse() override { AttributeDic.Clear(); }

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  engine::OrderedMap<uint32_t, std::shared_ptr<Protocol::ST_Attribute_PB>> AttributeDic;
};
