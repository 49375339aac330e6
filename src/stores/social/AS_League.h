#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "protocol/Alliance.h"
#include "stores/AS_Base.h"

// The player's alliance: the membership, and the alliance's detail, which has a version of its own that goes
// out with each request.
class AS_League : public AS_Base {
 public:
  using Members = std::vector<std::shared_ptr<Protocol::ST_League_Member_Info>>;
  using Bytes = std::optional<std::string>;  // of a message, for scripts

  // Keeps the alliance's detail.
  void ReUse() override;
  void ParseDetailResponData(const NW_DataForm& form);
  void UpdateTechnology(uint32_t rID, std::shared_ptr<Protocol::ST_LeagueTechnology_PB> kTechnology);
  void RefreshLeagueDetailGiftList(const Protocol::ST_LeagueGiftList_PB& kGiftList);
  // Its answer comes with the stores' values.
  void RequestLeagueDetail() const;

  // ---- The membership
  bool InLeague() const { return m_kLeagueAsset.inLeague; }
  bool JoinedLeagueOnce() const { return m_kLeagueAsset.joinedLeague; }
  bool IsLeader() const { return m_kLeagueAsset.isLeader; }
  uint64_t GetLeagueID() const { return m_kLeagueAsset.leagueID; }
  const std::string& GetLeagueName() const { return m_kLeagueAsset.leagueName; }
  uint32_t GetDevoteCount() const { return m_kLeagueAsset.devoteCount; }
  uint32_t GetDimondCost() const { return m_kLeagueAsset.devoteCost; }
  uint64_t GetLastClearTime() const { return m_kLeagueAsset.lastClearTime; }
  uint64_t GetLastReadMessageTime() const { return m_kLeagueAsset.lastTimeLeagueMessage; }
  int32_t GetMyMemberlevel() const { return m_kLeagueAsset.memberlevel; }
  bool IsApplied(uint64_t ullLeagueID) const;
  bool IsInSameLeague(uint64_t ullLeagueID) const { return ullLeagueID != 0 && ullLeagueID == GetLeagueID(); }

  // ---- The detail. After the player has left, it stays that of the former alliance until another one comes.
  // Without one all answers are false, 0 or empty.
  bool HaveDetailData() const { return m_kDetailInfo != nullptr; }
  // 0 as long as there is none of the present alliance.
  uint32_t GetLeagueDetailVersion() const;
  bool IsLeader(uint64_t ullUserID) const;
  bool IsMyFriend(uint64_t ullUserID) const;
  std::optional<Members> GetMemberInfoList() const;
  int32_t GetMemberLevel(uint64_t ullUserID) const;
  std::string GetLeagueShortName() const;
  int32_t LeagueBattleCount() const;
  int32_t GetUnVerifyMemberCount() const;
  bool LeagueDepotOpen() const { return _latestDepot() != nullptr; }

  // By their ids as entries of the world.
  std::vector<uint32_t> GetOwnCities() const;
  int32_t OccupiedCityCount() const { return static_cast<int32_t>(_cities().size()); }
  int32_t GetLeagueCityCount() const { return OccupiedCityCount(); }
  int32_t GetOccupiedCityCountByType(int32_t iEntryType) const;  // a WorldEntryType
  bool CanFixCity() const;

  // ---- Messages for scripts
  Bytes GetDepotFuncPB() const;  // of the depot function that was opened last, or none
  Bytes GetLeagueInfoLua() const;
  Bytes GetLeagueAssetLua() const;

  Protocol::ST_LeagueAsset_PB m_kLeagueAsset;
  std::shared_ptr<Protocol::ST_League_Detail_Info> m_kDetailInfo;  // null before the first one

 private:
  friend void Describe(engine::Class<AS_League>& type);

  bool _takeAnswer(const NW_DataForm& form) override;
  bool _isOfMyLeague() const;
  const Protocol::ST_League_Member_Info* _findMember(uint64_t ullUserID) const;
  const std::vector<uint32_t>& _cities() const;
  const Protocol::ST_LeagueDepot_PB* _latestDepot() const;
};
