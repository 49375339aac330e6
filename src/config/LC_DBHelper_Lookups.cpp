/*
 * Answers questions about the game tables by keys other than the row's id. Init goes through the
 * tables once and fills maps by two keys, which the getters then search; rarer questions go
 * through a table's rows each time, and plain ids go straight to the table. Some maps and results
 * point to rows in the tables instead of copying them. The marked equipment is separate: Init
 * reads it from the preferences, changes stay in memory, and SaveEquipFavorites writes them back.
 */
#include <algorithm>

#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/platform/Preferences.h"
#include "protocol/World.h"
#include "util/UT_Helper.h"

using engine::Concat;
using engine::Log;

static constexpr const char* favorites = "EquipFavorites";  // preference

static LC_DBManager& Tables() {
  return *LC_DBManager::Instance();
}

namespace {

// The two forms let Add name the row in its message whether a map holds ids or pointers to rows.
int32_t IdOf(int32_t id) {
  return id;
}
template <class Row>
int32_t IdOf(const Row* row) {
  return row->ID;
}

// The first one counts.
template <class Map, class V>
void Add(Map& map, int32_t iKey1, int32_t iKey2, V value, const char* kLabel) {
  // try_emplace leaves an existing entry as it is and reports false. The value in the message is
  // therefore the one turned away, not the one kept.
  if (!map[iKey1].try_emplace(iKey2, value).second)
    Log::Error(Concat("Add Duplicate Data To Map,iKey1=", iKey1, "|iKey2=", iKey2, "|Value=", IdOf(value),
                      "|CSV=", kLabel));
}

// 0 or null when there is none.
template <class V>
V Find(const MultiKeyDictionary<int32_t, int32_t, V>& map, int32_t iKey1, int32_t iKey2) {
  const V* found = map.Find(iKey1, iKey2);
  return found ? *found : V();
}

// The rows of a table that fit, in its order.
template <class Table, class F>
auto Select(const Table* table, const F& fits) {
  std::vector<const typename Table::DataEntry*> rows;
  // By reference, because the address is kept: that of a copy would be invalid after its turn of
  // the loop.
  for (const auto& row : table->m_kDataEntryTable)
    if (fits(row)) rows.push_back(&row);
  return rows;
}

}  // namespace

// Each part empties its map or list before filling it, so running this again leaves nothing of the
// old tables. It also reads the marked equipment anew, which drops changes that haven't been
// saved.
void LC_DBHelper::Init() {
  _readUnlocks();
  _readFavorites();

  m_kWorldEntryConfigIDMap.clear();
  for (const auto& row : Tables().m_kCSVWorldEntryConfig->m_kDataEntryTable)
    Add(m_kWorldEntryConfigIDMap, row.EntryID, row.EntryLevel, row.ID, "WorldEntryConfig.csv");
  ByTwoKeys<int32_t> heroEvents;  // only to find mistakes in the table
  for (const auto& row : Tables().m_kCSVHeroEvent->m_kDataEntryTable)
    Add(heroEvents, row.Type, row.Num, row.ID, "heroEvent.csv");
  m_kHeroRankMap.clear();
  for (const auto& row : Tables().m_kCSVHeroRank->m_kDataEntryTable)
    Add(m_kHeroRankMap, row.RankType, row.Rank, row.ID, "heroRank.csv");
  m_kHeroStarMap.clear();
  for (const auto& row : Tables().m_kCSVHeroStar->m_kDataEntryTable)
    Add(m_kHeroStarMap, row.HeroID, row.Star, row.ID, "HeroStar.csv");

  _readTechnologies();
  m_kBuildingLevelUpMap.clear();
  // This map holds pointers to the rows themselves. They would dangle if the rows went away
  // without another Init.
  for (const auto& row : Tables().m_kCSVBuildingLevelUp->m_kDataEntryTable)
    Add(m_kBuildingLevelUpMap, row.BuildingType, row.BuildingLevel, &row, "BuildingLevelUp.csv");
  m_kAllHeroEquipmentItemIDList.clear();
  for (const auto& row : Tables().m_kCSVItemList->m_kDataEntryTable)
    if (row.ItemMainType == 16) m_kAllHeroEquipmentItemIDList.push_back(row.ID);
  // Last, since it allows SaveEquipFavorites to write.
  m_bInit = true;
}

void LC_DBHelper::_readUnlocks() {
  m_kUnLockBuildingMaxCountDic.clear();
  for (const auto& row : Tables().m_kCSVUnLock->m_kDataEntryTable) {
    try {
      // The right side is worked out first, so a MaxCount that can't be parsed adds no entry for
      // its level. Unlike in Add, a later row of the same level replaces the earlier one.
      m_kUnLockBuildingMaxCountDic[row.BaseLevel] = UT_Helper::ParseVectorInt4List(row.MaxCount);
    } catch (const std::invalid_argument&) {
      Log::Error(Concat("Unlock.csv has a bad MaxCount,ID=", row.ID, "|MaxCount=", row.MaxCount));
    }
  }
}

void LC_DBHelper::_readTechnologies() {
  m_kTechLabMap.clear();
  // Dividing by 10 drops the last digit: 1201 and 1202 both go to group 120, and 1211 to group
  // 121. Within a group the ids keep the order of the table.
  for (const auto& row : Tables().m_kCSVTechnologyLeveluUp->m_kDataEntryTable)
    m_kTechLabMap[row.LabelType][row.ID / 10].push_back(row.ID);
}

// ---------------------------------------------------------------- the world

int32_t LC_DBHelper::GetWorldEntryLevelUpEntryCSVID(int32_t iEntryID, int32_t iLevel) const {
  // No match is 0 already; max turns a negative ID in the table into 0 as well.
  return std::max(0, Find(m_kWorldEntryConfigIDMap, iEntryID, iLevel));
}

const CF_WorldEntryConfig::DataEntry* LC_DBHelper::GetWorldEntryLevelUpEntry(int32_t iEntryID,
                                                                             int32_t iLevel) const {
  // Without a match this asks the table for row 0.
  return Tables().m_kCSVWorldEntryConfig->GetEntryPtr(GetWorldEntryLevelUpEntryCSVID(iEntryID, iLevel));
}

const CF_WorldEntryConfig::DataEntry* LC_DBHelper::GetWorldEntryLevelUpEntryBySimpleData(
    const Protocol::ST_WorldDataSimpleInfo_PB& kInfo) const {
  // Y is the entry and Z its level.
  return kInfo.dataEntry ? GetWorldEntryLevelUpEntry(kInfo.dataEntry->Y, kInfo.dataEntry->Z) : nullptr;
}

int32_t LC_DBHelper::GetCapitalCityEntryID(int32_t iEntryID) const {
  // The map can't help here, as it needs the level, too. Where an entry has several levels, the
  // row that comes first in the table wins.
  for (const auto& row : Tables().m_kCSVWorldEntryConfig->m_kDataEntryTable)
    if (row.EntryID == iEntryID) return row.ID;
  return 0;
}

// ---------------------------------------------------------------- buildings

const CF_BuildingLevelUp::DataEntry* LC_DBHelper::GetBuildingLevelUpEntry(int32_t iBuildingType,
                                                                          int32_t iLevel) const {
  return Find(m_kBuildingLevelUpMap, iBuildingType, iLevel);
}

std::vector<const CF_BuildingLevelUp::DataEntry*> LC_DBHelper::GetBuildingAllLevelDataEntry(
    int32_t iBuildingType) {
  return Select(Tables().m_kCSVBuildingLevelUp, [=](const CF_BuildingLevelUp::DataEntry& row) {
    // Rows of level 0 or less are left out here, though GetBuildingLevelUpEntry does find them.
    return row.BuildingType == iBuildingType && row.BuildingLevel >= 1;
  });
}

const CF_HeroEvent::DataEntry* LC_DBHelper::GetBuildingDispatchEvent(int32_t iBuildingType) {
  // Keeps rows whose BuildingType is 0 or less from ever matching.
  if (iBuildingType < 1) return nullptr;
  for (const auto& row : Tables().m_kCSVHeroEvent->m_kDataEntryTable)
    if (row.BuildingType == iBuildingType) return &row;
  return nullptr;
}

const std::vector<std::shared_ptr<Protocol::ST_Vector4Int_PB>>* LC_DBHelper::GetUnlockBuildingMaxCount(
    int32_t iMainCityLevel) const {
  const auto found = m_kUnLockBuildingMaxCountDic.find(iMainCityLevel);
  // Points into the map, so it is good only until the next Init, which empties it.
  return found == m_kUnLockBuildingMaxCountDic.end() ? nullptr : &found->second;
}

// ---------------------------------------------------------------- items, talents, technologies

std::vector<const CF_ItemList::DataEntry*> LC_DBHelper::GetItemEntryListByItemSubType(int32_t iItemSubType) {
  return Select(Tables().m_kCSVItemList,
                [=](const CF_ItemList::DataEntry& row) { return row.ItemSubType == iItemSubType; });
}

bool LC_DBHelper::IsActiveSkill(int32_t iTalentID) const {
  const auto* row = Tables().m_kCSVTalentConfig->GetEntryPtr(iTalentID);
  // An unknown talent counts as not active.
  return row && row->WhetherSkill == 1;
}

int32_t LC_DBHelper::GetTechFuncCount(int32_t iLabelType) const {
  const auto groups = m_kTechLabMap.find(iLabelType);
  // Counts groups, not single technologies: a label with the ids 1201, 1202 and 1211 has 2.
  return groups == m_kTechLabMap.end() ? 0 : static_cast<int32_t>(groups->second.size());
}

int32_t LC_DBHelper::GetTechBaseID(int32_t iLabelType, int32_t iIndex) const {
  // Indexes start at 0. The check also covers an unknown label, whose count is 0, so at() below
  // finds its key.
  if (iIndex < 0 || iIndex >= GetTechFuncCount(iLabelType)) return 0;
  // A group exists only once an id was put into it, so there is a front: the id that comes first
  // in the table.
  return std::next(m_kTechLabMap.at(iLabelType).begin(), iIndex)->second.front();
}

bool LC_DBHelper::IncludeTech(int32_t iTechA, int32_t iTechB) const {
  const auto* a = Tables().m_kCSVTechnologyLeveluUp->GetEntryPtr(iTechA);
  const auto* b = Tables().m_kCSVTechnologyLeveluUp->GetEntryPtr(iTechB);
  // An id without a row makes this false, even when both ids are the same.
  return a && b && a->FuncType == b->FuncType;
}

// ---------------------------------------------------------------- heroes and players

int32_t LC_DBHelper::GetHeroRankCSVID(int32_t iRankType, int32_t iRank) const {
  return Find(m_kHeroRankMap, iRankType, iRank);
}

int32_t LC_DBHelper::GetHeroStarCSVID(int32_t iHeroID, int32_t iStar) const {
  return Find(m_kHeroStarMap, iHeroID, iStar);
}

const CF_HeroList::DataEntry* LC_DBHelper::GetHeroEntry(int32_t iHeroID) const {
  return Tables().m_kCSVHeroList->GetEntryPtr(iHeroID);
}

void LC_DBHelper::GetAllHeroIDList(std::vector<uint32_t>& kList) const {
  for (const auto& row : Tables().m_kCSVHeroList->m_kDataEntryTable) {
    // The list holds unsigned ids, so the row's ID is converted before the comparison. What the
    // list held stays in front, and a second call adds nothing.
    const auto id = static_cast<uint32_t>(row.ID);
    if (std::ranges::find(kList, id) == kList.end()) kList.push_back(id);
  }
}

const CF_HeadBox::DataEntry* LC_DBHelper::GetHeadBoxData(int32_t iBoxID) const {
  return iBoxID < 0 ? nullptr : Tables().m_kCSVHeadBox->GetEntryPtr(iBoxID);
}

const CF_MiracleTitle::DataEntry* LC_DBHelper::GetMircleTitleConfig(int32_t iTitleID) const {
  return Tables().m_kCSVMircleTitleConfig->GetEntryPtr(iTitleID);
}

std::vector<LC_DBHelper::TaskSimpleEntry> LC_DBHelper::GetTaskSimpleEntryList() const {
  std::vector<TaskSimpleEntry> entries;
  // Copies the four numbers, so the entries don't depend on the table afterwards.
  for (const auto& row : Tables().m_kCSVTask->m_kDataEntryTable)
    entries.push_back({row.ID, row.TaskTab, row.TaskType, row.PushPriority});
  return entries;
}

bool LC_DBHelper::IsEqual(const Protocol::ST_CashAsset_PB& a, const Protocol::ST_CashAsset_PB& b) {
  return a.cash1 == b.cash1 && a.cash2 == b.cash2 && a.cash3 == b.cash3 && a.cash4 == b.cash4 &&
         a.cash5 == b.cash5 && a.cash100 == b.cash100;
}

// ---------------------------------------------------------------- marked equipment

void LC_DBHelper::_readFavorites() {
  m_kEquipIDFavoritesList.clear();
  const std::string text = engine::Preferences::Shared().GetText(favorites);
  for (const std::string_view piece : engine::Split(text, '|'))
    if (const int32_t id = engine::ReadNumber<int32_t>(piece).value_or(0); id >= 1)
      m_kEquipIDFavoritesList.push_back(id);
}

bool LC_DBHelper::CheckEquipFavorites(int32_t iID) const {
  return std::ranges::find(m_kEquipIDFavoritesList, iID) != m_kEquipIDFavoritesList.end();
}

void LC_DBHelper::AddEquipFavorites(int32_t iID) {
  // Adding an id twice keeps one entry, which is why RemoveEquipFavorites erases a single match.
  if (!CheckEquipFavorites(iID)) m_kEquipIDFavoritesList.push_back(iID);
}

void LC_DBHelper::RemoveEquipFavorites(int32_t iID) {
  const auto found = std::ranges::find(m_kEquipIDFavoritesList, iID);
  if (found != m_kEquipIDFavoritesList.end()) m_kEquipIDFavoritesList.erase(found);
}

void LC_DBHelper::SaveEquipFavorites() const {
  // Before Init the stored marks haven't been read, and saving the list would overwrite them.
  if (!m_bInit) return;
  std::string text;
  // Each id is followed by a "|", the last one too: 12 and 7 become "12|7|", which _readFavorites
  // takes apart again.
  for (const int32_t id : m_kEquipIDFavoritesList) text += std::to_string(id) + "|";
  engine::Preferences::Shared().SetText(favorites, text);
}
