#pragma once

#include <memory>
#include <vector>

#include "protocol/City.h"
#include "stores/AS_Base.h"

// The player's statues.
class AS_Statue : public AS_Base {
 public:
  // Of the last one in the list, when the list came.
  Protocol::StatueStatus LastStatueStatus() const { return m_eLastStatueStatus; }

  static constexpr const char* url = "as_statue";
  std::vector<std::shared_ptr<Protocol::ST_Statue_PB>> statuePBList;
  std::shared_ptr<Protocol::ST_Statue_PB> LastStatue;  // that isn't placed yet, or null

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  Protocol::StatueStatus m_eLastStatueStatus{};
};
