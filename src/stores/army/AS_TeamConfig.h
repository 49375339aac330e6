#pragma once

#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "stores/AS_Base.h"

namespace Protocol {
struct ST_Unit_PB;
}

// Formations of troops that the player has saved. Values of the server add to them.
class AS_TeamConfig : public AS_Base {
 public:
  struct DataEntry {
    int32_t m_iTeamConfigID = 0;
    std::string m_kTeamConfigName;
    std::vector<std::shared_ptr<Protocol::ST_Unit_PB>> m_kTeamConfigDataList;
  };

  bool ExistData(int32_t id) const { return m_kDataEntries.Has(id); }

  void ReUse() override { m_kDataEntries.Clear(); }

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  engine::OrderedMap<int32_t, DataEntry> m_kDataEntries;
};
