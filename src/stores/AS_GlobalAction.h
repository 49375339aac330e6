/*
 * Keeps the ids of the player's marches in a list that ReUse empties.
 */
#pragma once

#include <memory>
#include <vector>

#include "protocol/March.h"
#include "stores/AS_Base.h"

// Which marches are the player's.
class AS_GlobalAction : public AS_Base {
 public:
  void ReUse() override { m_kGlobalActionIDList.clear(); }
  // Gives the store's own list, not a copy, so a later ReUse empties it for whoever holds the
  // reference.
  const std::vector<uint64_t>& GetGlobalActionIDList() const { return m_kGlobalActionIDList; }
  // Their versions, for requests.
  std::shared_ptr<Protocol::ST_GlobalActionVersionList_PB> GetMyActionData() const {
    return std::make_shared<Protocol::ST_GlobalActionVersionList_PB>();
  }

  std::vector<uint64_t> m_kGlobalActionIDList;
};
