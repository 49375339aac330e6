#pragma once

#include <vector>

#include "stores/AS_Base.h"

// The colonies that the player owns or shares.
class AS_Fortress : public AS_Base {
 public:
  void ReUse() override;

  // First the player's own.
  std::vector<uint64_t> GetAllFortIDList() const;
  std::vector<uint64_t> GetAllFortIDArray() const { return GetAllFortIDList(); }

  std::vector<uint64_t> m_kOwnerFortIDs;
  std::vector<uint64_t> m_kShareFortIDs;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;
};
