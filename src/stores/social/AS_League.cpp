#include "stores/social/AS_League.h"

#include <algorithm>

#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "net/NW_Request.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

void AS_League::ReUse() {
  m_kLeagueAsset = {};
}

bool AS_League::_takeAnswer(const NW_DataForm& form) {
  if (form.HaveKey("leaguetech") && form.HaveKey("reqestid"))
    UpdateTechnology(form.GetUint32("reqestid"),
                     form.GetProtocolBuff<Protocol::ST_LeagueTechnology_PB>("leaguetech"));

  const auto value = TakeValue<Protocol::ST_LeagueAsset_PB>(form, "as_league");
  if (!value) return false;
  m_kLeagueAsset = std::move(*value);
  if (InLeague()) m_kLeagueAsset.appliedLeagueList.clear();
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_ASSET_LEAGUE);
  return true;
}

// The alliance and the state of it; versions of two alliances can't be compared.
static std::pair<uint64_t, uint32_t> StateOf(const Protocol::ST_League_Detail_Info* detail) {
  if (!detail) return {};
  return {detail->simpleInfo->leagueID, detail->simpleInfo->versionid};
}

void AS_League::ParseDetailResponData(const NW_DataForm& form) {
  if (!form.HaveKey("ST_League_Detail_Info")) return;
  const auto detail = form.GetProtocolBuff<Protocol::ST_League_Detail_Info>("ST_League_Detail_Info");
  if (!detail || !detail->simpleInfo || detail->simpleInfo->leagueID != GetLeagueID()) return;
  if (StateOf(detail.get()) == StateOf(m_kDetailInfo.get())) return;
  m_kDetailInfo = detail;
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_LEAGUE_DATA);
  _notify();
}

void AS_League::UpdateTechnology(uint32_t rID,
                                 std::shared_ptr<Protocol::ST_LeagueTechnology_PB> kTechnology) {
  if (!m_kDetailInfo || !kTechnology) return;
  auto& technologies = m_kDetailInfo->technologyList;
  const auto former = std::ranges::find_if(technologies, [&](const auto& each) { return each->rID == rID; });
  if (former != technologies.end()) technologies.erase(former);
  technologies.push_back(std::move(kTechnology));
}

void AS_League::RefreshLeagueDetailGiftList(const Protocol::ST_LeagueGiftList_PB& kGiftList) {
  if (!m_kDetailInfo) return;
  m_kDetailInfo->giftList = kGiftList.giftList;
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_LEAGUE_DATA);
}

void AS_League::RequestLeagueDetail() const {
  if (GetLeagueID() == 0) return;
  NW_Request::Send("GetLeagueDetailInfo", {NW_Param::ULong("leagueID", GetLeagueID())});
}

bool AS_League::IsApplied(uint64_t ullLeagueID) const {
  return std::ranges::find(m_kLeagueAsset.appliedLeagueList, ullLeagueID) !=
         m_kLeagueAsset.appliedLeagueList.end();
}

// ---- The detail, which always has its summary

bool AS_League::_isOfMyLeague() const {
  return m_kDetailInfo && m_kDetailInfo->simpleInfo->leagueID == GetLeagueID();
}

uint32_t AS_League::GetLeagueDetailVersion() const {
  return _isOfMyLeague() ? m_kDetailInfo->simpleInfo->versionid : 0;
}

bool AS_League::IsLeader(uint64_t ullUserID) const {
  return m_kDetailInfo && m_kDetailInfo->simpleInfo->ownerID == ullUserID;
}

const Protocol::ST_League_Member_Info* AS_League::_findMember(uint64_t ullUserID) const {
  if (m_kDetailInfo)
    for (const auto& member : m_kDetailInfo->memberList)
      if (member->id == ullUserID) return member.get();
  return nullptr;
}

bool AS_League::IsMyFriend(uint64_t ullUserID) const {
  return InLeague() && _isOfMyLeague() && _findMember(ullUserID);
}

std::optional<AS_League::Members> AS_League::GetMemberInfoList() const {
  return m_kDetailInfo ? std::optional(m_kDetailInfo->memberList) : std::nullopt;
}

int32_t AS_League::GetMemberLevel(uint64_t ullUserID) const {
  const auto* member = _findMember(ullUserID);
  return member ? member->level : 0;
}

std::string AS_League::GetLeagueShortName() const {
  return m_kDetailInfo ? m_kDetailInfo->simpleInfo->shortName : std::string();
}

int32_t AS_League::LeagueBattleCount() const {
  return m_kDetailInfo ? static_cast<int32_t>(m_kDetailInfo->leagueBattleList.size() +
                                              m_kDetailInfo->leagueBattleNotJoinList.size())
                       : 0;
}

int32_t AS_League::GetUnVerifyMemberCount() const {
  return m_kDetailInfo ? static_cast<int32_t>(m_kDetailInfo->requestJionList.size()) : 0;
}

// ---- Its cities

const std::vector<uint32_t>& AS_League::_cities() const {
  static const std::vector<uint32_t> none;
  return m_kDetailInfo ? m_kDetailInfo->simpleInfo->ownCitys : none;
}

std::vector<uint32_t> AS_League::GetOwnCities() const {
  return InLeague() ? _cities() : std::vector<uint32_t>();
}

int32_t AS_League::GetOccupiedCityCountByType(int32_t iEntryType) const {
  int32_t count = 0;
  for (const uint32_t city : _cities()) {
    const int32_t row = LC_DBHelper::Instance()->GetCapitalCityEntryID(static_cast<int32_t>(city));
    const auto* entry = LC_DBManager::Instance()->m_kCSVWorldEntryConfig->GetEntryPtr(row);
    if (!entry)
      engine::Log::Error("Can not found world entry in csv,world entry id:" + std::to_string(city));
    else if (entry->EntryType == iEntryType)
      ++count;
  }
  return count;
}

bool AS_League::CanFixCity() const {
  return m_kLeagueAsset.repairCityList.size() < _cities().size();
}

// ---- Its depot

// The enabled function that was opened last; of two at the same time the first one.
const Protocol::ST_LeagueDepot_PB* AS_League::_latestDepot() const {
  if (!m_kDetailInfo || !m_kDetailInfo->managerment) return nullptr;
  const Protocol::ST_LeagueManagement_PB& all = *m_kDetailInfo->managerment;
  const Protocol::ST_LeagueDepot_PB* latest = nullptr;
  for (const auto& depot : {all.cureUnit, all.produceUnit, all.build, all.research})
    if (depot && depot->enableDepot && (!latest || depot->openTime > latest->openTime)) latest = depot.get();
  return latest;
}

AS_League::Bytes AS_League::GetDepotFuncPB() const {
  const auto* depot = _latestDepot();
  return depot ? NW_Helper::SerializeProtocol(*depot) : std::nullopt;
}

AS_League::Bytes AS_League::GetLeagueInfoLua() const {
  return NW_Helper::SerializeProtocol(m_kDetailInfo ? *m_kDetailInfo : Protocol::ST_League_Detail_Info());
}

AS_League::Bytes AS_League::GetLeagueAssetLua() const {
  return NW_Helper::SerializeProtocol(m_kLeagueAsset);
}

void Describe(engine::Class<AS_League>& type) {
  using T = AS_League;
  type.Base<AS_Base>()
      .Scriptable()
      .Method<&T::ParseDetailResponData>()
      .Method<&T::UpdateTechnology>()
      .AllowNil()
      .Method<&T::RefreshLeagueDetailGiftList>()
      .Method<&T::RequestLeagueDetail>()
      .Method<&T::InLeague>()
      .Method<&T::JoinedLeagueOnce>()
      .Method<engine::Overload<>(&T::IsLeader)>()
      .Method<engine::Overload<uint64_t>(&T::IsLeader)>()
      .Method<&T::GetLeagueID>()
      .Method<&T::GetLeagueName>()
      .Method<&T::GetDevoteCount>()
      .Method<&T::GetDimondCost>()
      .Method<&T::GetLastClearTime>()
      .Method<&T::GetLastReadMessageTime>()
      .Method<&T::GetMyMemberlevel>()
      .Method<&T::IsApplied>()
      .Method<&T::IsInSameLeague>()
      .Method<&T::HaveDetailData>()
      .Method<&T::GetLeagueDetailVersion>()
      .Method<&T::IsMyFriend>()
      .Method<&T::GetMemberInfoList>()
      .Method<&T::GetMemberLevel>()
      .Method<&T::GetLeagueShortName>()
      .Method<&T::LeagueBattleCount>()
      .Method<&T::GetUnVerifyMemberCount>()
      .Method<&T::LeagueDepotOpen>()
      .Method<&T::GetOwnCities>()
      .Method<&T::OccupiedCityCount>()
      .Method<&T::GetLeagueCityCount>()
      .Method<&T::GetOccupiedCityCountByType>()
      .Method<&T::CanFixCity>()
      .Method<&T::GetDepotFuncPB>()
      .Method<&T::GetLeagueInfoLua>()
      .Method<&T::GetLeagueAssetLua>();
}
