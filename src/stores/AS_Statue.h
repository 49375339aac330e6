/*
 * Holds the statues as shared protocol messages in a public list that ReUse empties.
 */
#pragma once

#include <memory>
#include <vector>

#include "protocol/City.h"
#include "stores/AS_Base.h"

// The player's statues.
class AS_Statue : public AS_Base {
 public:
  void ReUse() override { statuePBList.clear(); }

  std::vector<std::shared_ptr<Protocol::ST_Statue_PB>> statuePBList;
};
