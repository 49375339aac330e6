#pragma once

#include <memory>
#include <vector>

#include "protocol/March.h"
#include "stores/AS_Base.h"

// Which marches are the player's. LC_GlobalActionManager holds the marches themselves.
class AS_GlobalAction : public AS_Base {
 public:
  void ReUse() override { m_kGlobalActionIDList.clear(); }

  const std::vector<uint64_t>& GetGlobalActionIDList() const { return m_kGlobalActionIDList; }
  int32_t GetGlobalActionCount() const { return static_cast<int32_t>(m_kGlobalActionIDList.size()); }
  int32_t GetMyGlobalActionCount() const { return GetGlobalActionCount(); }
  // Those that the client doesn't know yet.
  std::vector<uint64_t> GetUnknown() const;
  // The versions of those that it knows, for requests.
  std::shared_ptr<Protocol::ST_GlobalActionVersionList_PB> GetMyActionData() const;

 private:
  // Asks the server for the unknown ones.
  bool _takeAnswer(const NW_DataForm& form) override;

  std::vector<uint64_t> m_kGlobalActionIDList;
};
