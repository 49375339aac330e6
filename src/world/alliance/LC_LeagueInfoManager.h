#pragma once

#include <cstdint>
#include <set>
#include <vector>

#include "engine/core/Singletons.h"

// What the client knows of other alliances.
class LC_LeagueInfoManager : public engine::Object {
 public:
  static LC_LeagueInfoManager* Instance() { return engine::PerGame<LC_LeagueInfoManager>(); }

  // Notes the alliances that were met on the map. Nothing is asked of the server yet.
  void PreloadBulkLeagueSimpleInfoDataEntry(const std::vector<uint64_t>& leagueIDList,
                                            bool /*forceRefresh*/) {
    m_kWanted.insert(leagueIDList.begin(), leagueIDList.end());
  }

  std::set<uint64_t> m_kWanted;
};
