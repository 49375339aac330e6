#pragma once

#include <vector>

#include "protocol/Common.h"
#include "stores/AS_Base.h"

// What the player can pay with.
class AS_Resource : public AS_Base {
 public:
  // 0 for a type that the client doesn't keep.
  uint64_t GetCash(int32_t type) const;
  uint64_t GetCash(Protocol::CashType type) const { return GetCash(static_cast<int32_t>(type)); }
  // Whether the player can pay each of the costs in cash; costs of other kinds aren't looked at.
  bool CashEnough(const std::vector<std::shared_ptr<Protocol::ST_Vector4Int_PB>>& costs) const;

  engine::Event<> OnDataChange;
  engine::Event<int32_t, uint64_t, uint64_t> OnCashChange;  // type, old and new amount

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  Protocol::ST_CashAsset_PB m_kCash;
};
