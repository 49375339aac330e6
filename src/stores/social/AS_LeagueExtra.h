/*
 * Keeps the last value that an answer brought and answers from its lists directly, so nothing else
 * needs an update when it is replaced.
 */
#pragma once

#include "protocol/Alliance.h"
#include "stores/AS_Base.h"

// Rallies, requests for help and gifts of the alliance.
class AS_LeagueExtra : public AS_Base {
 public:
  bool HaveMass() const { return !m_kLeagueExtraAsset.massList.empty(); }
  int32_t LeagueMassCount() const { return static_cast<int32_t>(m_kLeagueExtraAsset.massList.size()); }
  bool HaveLeagueHelper() const { return !m_kLeagueExtraAsset.helpList.empty(); }
  int32_t LeagueHelpCount() const { return static_cast<int32_t>(m_kLeagueExtraAsset.helpList.size()); }
  // Counts a gift in whatever state, unlike LeagueGiftCount.
  bool HaveLeagueGift() const { return !m_kLeagueExtraAsset.leagueGiftList.empty(); }
  int32_t LeagueGiftCount() const;  // that wait to be taken
  bool CanRepaireCity() const { return m_kLeagueExtraAsset.canRepairCity; }

  // Replaced as a whole by _takeAnswer, so don't keep references into its lists.
  Protocol::ST_LeagueExtra_PB m_kLeagueExtraAsset;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;
};
