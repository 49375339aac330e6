/*
 * Turns the value "as_building" into the city's entries and three indexes over them: ids by type,
 * the tower of a mine and the mines of a tower. _takeAnswer empties all four maps and fills them
 * in one pass over the buildings, so that they describe the same value. The queries by type start
 * from the id lists and then fetch the entry; the category of a type comes from the building
 * table.
 */
#include "stores/city/AS_Building.h"

#include <algorithm>
#include <map>

#include "config/BuildingTypes.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "config/cells/Building.h"
#include "engine/core/Class.h"
#include "protocol/City.h"
#include "stores/StoreValue.h"

using Protocol::BuildingType;

namespace {

// Columns and rows from a tower to the mine that it feeds in each direction.
struct Offset {
  int64_t x, y;
};
// The index here is also the index into a tower's array in m_kTower2MineDic, so the number of
// directions must fit that array's four places.
constexpr Offset directions[] = {{0, 6}, {6, 0}, {0, -6}, {-6, 0}};

bool IsOf(BuildingType category, int32_t typeID) {
  const auto* type = LC_DBManager::Instance()->m_kCSVBuildingConfig->GetEntryPtr(typeID);
  return type && type->Type == static_cast<int32_t>(category);
}

}  // namespace

AS_Building::DataEntry::DataEntry(const Protocol::ST_Building_PB& building)
    : m_iBuildingID(static_cast<int32_t>(building.buildingID)),
      m_PosX(static_cast<int32_t>(building.x)),
      m_PosY(static_cast<int32_t>(building.y)),
      m_iBuildingTypeID(static_cast<int32_t>(building.buildingtype)),
      m_iBuildingLevel(static_cast<int32_t>(building.buildinglevel)),
      m_uiHeroID(building.heroId),
      m_activated(building.activated),
      m_kCashAssetPB(building.resource),
      m_kUnitAssetPB(building.units),
      m_uiEquipCSVID(building.equipCSVID) {}

bool AS_Building::DataEntry::IsResourceMine() const {
  return IsOf(BuildingType::BT_MINE, m_iBuildingTypeID);
}
bool AS_Building::DataEntry::IsWall() const {
  return IsOf(BuildingType::BT_DEFENSE_CENTER, m_iBuildingTypeID);
}
bool AS_Building::DataEntry::IsEnergyTower() const {
  return IsOf(BuildingType::BT_POWER_STATION, m_iBuildingTypeID);
}

AS_Building::Entry AS_Building::FindDataEntry(int32_t buildingID) const {
  const Entry* entry = m_kDataEntries.Find(buildingID);
  return entry ? *entry : nullptr;
}

bool AS_Building::IsBuildingActivate(int32_t buildingID) const {
  const Entry* entry = m_kDataEntries.Find(buildingID);
  return entry && (*entry)->m_activated;
}

int32_t AS_Building::GetSlotIDByBuildTypeID(int32_t typeID) const {
  const std::vector<int32_t>* ids = GetBuildingSlotIDList(typeID);
  // front() needs no check for an empty list: _takeAnswer makes a type's list only when it has an
  // id to put in.
  return ids ? ids->front() : -1;
}

int32_t AS_Building::GetBuildingCount(int32_t typeID) const {
  const std::vector<int32_t>* ids = GetBuildingSlotIDList(typeID);
  return ids ? static_cast<int32_t>(ids->size()) : 0;
}

int32_t AS_Building::GetBuildingMaxCount(int32_t typeID) const {
  // The allowance is read from the row one above the city's level: at level 5 it's row 6, and
  // without a main building, level 0, it's row 1.
  return cells::MostBuildings(LC_DBManager::Instance()->m_kCSVUnLock->GetEntryPtr(GetMainCityLevel() + 1),
                              typeID);
}

int32_t AS_Building::GetBuildingMaxLevel(int32_t typeID) const {
  const int32_t highest = GetMaxLevelBuildingSlotID(typeID);
  return highest == -1 ? 0 : FindDataEntry(highest)->m_iBuildingLevel;
}

int32_t AS_Building::GetMaxLevelBuildingSlotID(int32_t typeID, int32_t levelLimit) const {
  int32_t highest = -1;
  int32_t highestLevel = 0;
  if (const std::vector<int32_t>* ids = GetBuildingSlotIDList(typeID))
    for (const int32_t id : *ids) {
      const int32_t level = (*m_kDataEntries.Find(id))->m_iBuildingLevel;
      // Equal levels pass the first test, so the later building wins. With ids 11, 12 and 13 at
      // levels 3, 5 and 5 the result is 13; with levelLimit 5 it's 11.
      if (level < highestLevel || level >= levelLimit) continue;
      highest = id;
      highestLevel = level;
    }
  return highest;
}

// Several types may share a category. The first such type in the map's order decides, and its
// first building is returned, whatever the levels are.
AS_Building::Entry AS_Building::GetBuildingEntryByBuidType(BuildingType category) const {
  for (const auto& [typeID, ids] : m_kTypeBuildingSlotIDDic)
    if (IsOf(category, typeID)) return FindDataEntry(ids.front());
  return nullptr;
}

int32_t AS_Building::GetMainBuildingID() const {
  // Turns the -1 for a missing building into 0.
  return std::max(GetSlotIDByBuildTypeID(BuildingTypes::MainBase), 0);
}

std::string AS_Building::GetWallModelResName(int32_t part) const {
  // The look follows the highest wall; without a wall the level asked for is 0.
  const auto* level = LC_DBHelper::Instance()->GetBuildingLevelUpEntry(
      BuildingTypes::Wall, GetBuildingMaxLevel(BuildingTypes::Wall));
  return std::string(cells::WallModel(level, part));
}

void AS_Building::ReUse() {
  m_kDataEntries.Clear();
  m_kTypeBuildingSlotIDDic.Clear();
  m_kMine2TowerDic.Clear();
  m_kTower2MineDic.Clear();
}

// A mine has one tower, so Set replaces the former one. The former tower's own array isn't touched
// and still holds the mine.
void AS_Building::Link(const Entry& tower, const Entry& mine, size_t direction) {
  m_kMine2TowerDic.Set(mine->m_iBuildingID, tower);
  m_kTower2MineDic[tower->m_iBuildingID][direction] = mine;
}

bool AS_Building::_takeAnswer(const NW_DataForm& form) {
  const auto city = TakeValue<Protocol::ST_BuildingAsset_PB>(form, "as_building");
  if (!city) return false;
  // Must come before the loop: the id lists are appended to, and the links hold entries of the
  // previous value.
  ReUse();

  // Holds only the buildings read so far. A tower and its mine are therefore linked when the later
  // of the two arrives, whichever that is. The 64-bit coordinates keep the added offsets from
  // overflowing.
  std::map<std::pair<int64_t, int64_t>, Entry> byPosition;
  const auto standingAt = [&](int64_t x, int64_t y) {
    const auto found = byPosition.find({x, y});
    return found == byPosition.end() ? nullptr : found->second;
  };
  for (const auto& building : city->buildings) {
    const auto entry = std::make_shared<DataEntry>(*building);
    const int64_t x = entry->m_PosX, y = entry->m_PosY;
    m_kDataEntries.Add(entry->m_iBuildingID, entry);
    m_kTypeBuildingSlotIDDic[entry->m_iBuildingTypeID].push_back(entry->m_iBuildingID);
    // The first building on a position stays; another one with the same position isn't found
    // through this map.
    byPosition.try_emplace({x, y}, entry);

    // A tower takes a mine from a lower one only; a mine that comes after its towers goes to the last of
    // them.
    const bool isTower = entry->IsEnergyTower();
    if (!isTower && !entry->IsResourceMine()) continue;
    for (size_t i = 0; i < std::size(directions); ++i) {
      const auto [dx, dy] = directions[i];
      if (isTower) {
        const Entry mine = standingAt(x + dx, y + dy);
        if (!mine || !mine->IsResourceMine()) continue;
        const Entry* present = m_kMine2TowerDic.Find(mine->m_iBuildingID);
        // A mine fed by a tower of level 3 stays with it when another of level 3 comes, and goes
        // over to one of level 4.
        if (!present || (*present)->m_iBuildingLevel < entry->m_iBuildingLevel) Link(entry, mine, i);
      } else {
        // The offsets lead from tower to mine, so a mine looks the other way. For direction 0 a
        // tower at (10, 10) reaches (10, 16), and that mine finds it at (10, 16 - 6). Both ways
        // give the same index.
        const Entry tower = standingAt(x - dx, y - dy);
        if (tower && tower->IsEnergyTower()) Link(tower, entry, i);
      }
    }
  }
  return true;
}

// AllowNil stands right after the field that it belongs to: the two asset pointers, which may be
// null.
void Describe(engine::Class<AS_Building::DataEntry>& type) {
  using T = AS_Building::DataEntry;
  type.Method<&T::IsResourceMine>()
      .Method<&T::IsWall>()
      .Method<&T::IsEnergyTower>()
      .Field<&T::m_iBuildingID>()
      .Field<&T::m_PosX>()
      .Field<&T::m_PosY>()
      .Field<&T::m_iBuildingTypeID>()
      .Field<&T::m_iBuildingLevel>()
      .Field<&T::m_uiHeroID>()
      .Field<&T::m_activated>()
      .Field<&T::m_kCashAssetPB>()
      .AllowNil()
      .Field<&T::m_kUnitAssetPB>()
      .AllowNil()
      .Field<&T::m_uiEquipCSVID>();
}
