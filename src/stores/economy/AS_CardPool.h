#pragma once

#include "engine/core/OrderedMap.h"
#include "stores/AS_Base.h"

namespace Protocol {
struct ST_CardPool_basic;
}

// The pools from which the player may draw cards.
class AS_CardPool : public AS_Base {
 public:
  uint32_t GetFreeOpenTimes(uint32_t id) const;
  // Whether the next free draw has yet to open; true for a pool that isn't open.
  bool IsInCDTime(uint32_t id) const;

  void ReUse() override { m_kCurOpenCardPoolDic.Clear(); }

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  engine::OrderedMap<uint32_t, std::shared_ptr<Protocol::ST_CardPool_basic>> m_kCurOpenCardPoolDic;
};
