#pragma once

#include <vector>

#include "protocol/Alliance.h"
#include "stores/AS_Base.h"

// The treasure boxes of the alliance: the player's own, and those of others whom the player has helped.
class AS_LeagueBox : public AS_Base {
 public:
  using Boxes = std::vector<std::shared_ptr<Protocol::ST_LeagueBox_Item_PB>>;

  void ReUse() override { m_kLeagueBoxAsset = {}; }
  void NotifyAll() { _notify(); }

  const Boxes& GetMyBoxList() const { return m_kLeagueBoxAsset.ownerBoxes; }
  const Boxes& GetHelpList() const { return m_kLeagueBoxAsset.helpedBoxes; }
  int32_t GetMyBoxCount() const { return static_cast<int32_t>(GetMyBoxList().size()); }
  int32_t GetHelpListCount() const { return static_cast<int32_t>(GetHelpList().size()); }

  int32_t GetNotOpendBoxCount() const;
  int32_t GetMyTreasureCount() const;      // opened
  int32_t GetNotHelpedBoxCount() const;    // opened, and nobody was asked for help
  int32_t GetRewardBoxCount() const;       // helped, and their time is over
  int32_t GetRewardHelpListCount() const;  // the same of others' boxes
  uint32_t GetLeftOpenNum() const { return m_kLeagueBoxAsset.leftOpenNum; }
  uint64_t GetLeftOpenTimes() const { return m_kLeagueBoxAsset.freeOpenTime; }

  Protocol::ST_Asset_LeagueBox_PB m_kLeagueBoxAsset;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;
};
