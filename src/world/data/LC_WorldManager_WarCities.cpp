// The cities that alliances fight over, and the ground around them.
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/scene/Component.h"
#include "net/NW_DataForm.h"
#include "protocol/WorldEntries.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"
#include "world/data/LC_WorldStaticObjectManager.h"

using engine::Rect;
using engine::Vector2;

// The footprint with so many rings of tiles around it.
static Rect Area(Vector2 kCorner, const CF_WorldEntryConfig::DataEntry& kRow, float fRings) {
  return {kCorner.x - fRings, kCorner.y - fRings, static_cast<float>(kRow.Width) + 2 * fRings,
          static_cast<float>(kRow.Height) + 2 * fRings};
}

void LC_WorldManager::InitCityWarAreaData() {
  const auto cities = LC_WorldStaticObjectManager::Instance()->GetWorldMapCityList();
  m_kWarCityOutSideRectList.clear();
  for (const auto& warCity : LC_DBManager::Instance()->m_kCSVWarCity->m_kDataEntryTable) {
    const auto city =
        std::ranges::find(cities, static_cast<uint32_t>(warCity.ID), &Protocol::ST_WorldCityData_PB::cityID);
    if (city == cities.end()) continue;
    for (int32_t level = 1; level <= 5; ++level) {
      const auto* row = LC_DBHelper::Instance()->GetWorldEntryLevelUpEntry(warCity.ID, level);
      if (!row) continue;
      m_kWarCityOutSideRectList.push_back(
          Area({static_cast<float>((*city)->px), static_cast<float>((*city)->py)}, *row, 2));
      break;
    }
  }
}

bool LC_WorldManager::IsCityWarArea(int32_t iTileID) const {
  const Vector2 tile = LC_Helper::ComputeWorldTile2DPos2(iTileID);
  return std::ranges::any_of(m_kWarCityOutSideRectList, [&](const Rect& area) {  // with the far edges
    return tile.x >= area.Left() && tile.x <= area.Right() && tile.y >= area.Bottom() && tile.y <= area.Top();
  });
}

bool LC_WorldManager::CheckIsInCityWarArea(int32_t iTileID, uint64_t& dataEntryID,
                                           uint64_t& cityWarTargetType, uint64_t& cityWarTileID,
                                           uint64_t& ownerCityEntryID, uint64_t& centerCount,
                                           uint64_t stationEntryID) const {
  // The cities of servers that were visited before are still known by their tiles.
  const int32_t server = iTileID >> 20;
  const auto loaded = [&](int32_t entryID) -> Entry {
    for (const auto& [tile, entry] : m_kWorldDataTileMap)
      if ((server == 0 || tile >> 20 == server) && entry->m_kSimpleDataInfo &&
          Protocol::EntryID(*entry->m_kSimpleDataInfo) == entryID && entry->IsWarCity())
        return entry;
    return nullptr;
  };
  const Vector2 tile = LC_Helper::ComputeWorldTile2DPos2(iTileID);
  dataEntryID = cityWarTargetType = ownerCityEntryID = 0;
  cityWarTileID = static_cast<uint64_t>(int64_t{iTileID});
  centerCount = 1;
  for (const auto& warCity : LC_DBManager::Instance()->m_kCSVWarCity->m_kDataEntryTable) {
    const Entry city = loaded(warCity.ID);
    if (!city) continue;
    const Protocol::ST_WorldDataSimpleInfo_PB& info = *city->m_kSimpleDataInfo;
    centerCount += Has(info, Protocol::WorldDataStatus::WDS_Bootcap) ? 2 : 4;
    const auto& row = *LC_DBHelper::Instance()->GetWorldEntryLevelUpEntryBySimpleData(info);
    const Vector2 corner = LC_Helper::ComputeWorldTile2DPos2(info.tileId);
    if (Area(corner, row, 0).Contains(tile) || !Area(corner, row, 2).Contains(tile)) continue;
    cityWarTargetType = Area(corner, row, 1).Contains(tile) ? 2 : 3;
    dataEntryID = stationEntryID != 0 ? stationEntryID : city->m_ullID;
    ownerCityEntryID = city->m_ullID;
    return true;
  }
  return false;
}

void LC_WorldManager::AddWarCityLuaCallback(uint64_t ulID, engine::LuaFunction kCallback) {
  if (ulID != 0 && kCallback) m_kWarCityLuaCallbackMap[ulID].push_back(std::move(kCallback));
}

void LC_WorldManager::RemoveWarCityrLuaCallback(uint64_t ulID, const engine::LuaFunction& kCallback) {
  const auto found = m_kWarCityLuaCallbackMap.find(ulID);
  if (found == m_kWarCityLuaCallbackMap.end()) return;
  std::vector<engine::LuaFunction>& callbacks = found->second;
  if (const auto first = std::ranges::find(callbacks, kCallback); first != callbacks.end())
    callbacks.erase(first);
}

// A poll tells the server's versions, the answer with snapshots those that the client then has.
void LC_WorldManager::_takeWarCityVersions(const NW_DataForm& kForm, bool bFromPoll) {
  if (!kForm.HaveKey("citylist")) return;
  const auto cities = kForm.GetProtocolBuff<Protocol::ST_WorldDataVersionList_PB>("citylist");
  if (!cities) return;
  for (const auto& city : cities->list) {
    (bFromPoll ? m_kWarCityServerVersionMap : m_kWarCityLocalVersionMap)[city->id] = city->version;
    if (bFromPoll) _notifyWayCityLuaCallback(city->id);
  }
}

void LC_WorldManager::_notifyWayCityLuaCallback(uint64_t ulID) {
  const auto local = m_kWarCityLocalVersionMap.find(ulID);
  if (local != m_kWarCityLocalVersionMap.end() && local->second == m_kWarCityServerVersionMap[ulID]) return;
  const auto found = m_kWarCityLuaCallbackMap.find(ulID);
  if (found == m_kWarCityLuaCallbackMap.end()) return;
  for (const engine::LuaFunction& callback : std::vector(found->second))  // one may remove itself
    engine::Guarded(*this, [&] { callback(); });
}
