#include "world/data/MapTile.h"

#include "util/LC_Helper.h"
#include "world/data/LC_WorldStaticObjectManager.h"

static bool IsLegal(int32_t iTileID) {
  const engine::Vector2 tile = LC_Helper::ComputeWorldTile2DPos2(iTileID);
  return tile.x < static_cast<float>(LC_Helper::WORLD_MAP_WIDTH) &&
         tile.y < static_cast<float>(LC_Helper::WORLD_MAP_HEIGHT);
}

bool MapTile::CheckTileIsObstacle(int32_t iTileID) const {
  const engine::Vector2 tile = LC_Helper::ComputeWorldTile2DPos2(iTileID);
  return CheckTileIsObstacle(static_cast<int32_t>(tile.x), static_cast<int32_t>(tile.y));
}

bool MapTile::CheckTileIsObstacle(int32_t x, int32_t y) const {
  constexpr int32_t side = WorldMapFile::kBlockSide;
  if (x % side < 0 || y % side < 0) return true;
  const int32_t chunk = LC_WorldStaticObjectManager::ChunkID(x / side, y / side);
  return LC_WorldStaticObjectManager::Instance()->GetObstacleMap(chunk).At(x % side, y % side);
}

bool MapTile::CheckTileIsToken(int32_t iTileID, uint64_t& ulEntryID) const {
  ulEntryID = 0;
  if (!IsLegal(iTileID)) return true;
  const auto found = m_kTileMap.find(iTileID);
  if (found == m_kTileMap.end()) return false;
  ulEntryID = found->second;
  return true;
}

void MapTile::AddEntry(uint64_t ulEntryID, int32_t x, int32_t y, int32_t iWidth, int32_t iHeight) {
  DropTile(ulEntryID);
  Tiles tiles;
  for (int32_t i = 0; i < iWidth; ++i)
    for (int32_t j = 0; j < iHeight; ++j) tiles.push_back(x + i + (y + j) * LC_Helper::WORLD_MAP_MUL);
  TakenTile(ulEntryID, std::move(tiles));
}

void MapTile::TakenTile(uint64_t ulEntryID, Tiles kTiles) {
  for (const int32_t tile : kTiles)
    if (IsLegal(tile)) m_kTileMap[tile] = ulEntryID;
  m_kEntryMap[ulEntryID] = std::move(kTiles);
}

void MapTile::DropTile(uint64_t ulEntryID) {
  const auto footprint = m_kEntryMap.extract(ulEntryID);
  if (!footprint) return;
  for (const int32_t tile : footprint.mapped())
    if (const auto held = m_kTileMap.find(tile); held != m_kTileMap.end() && held->second == ulEntryID)
      m_kTileMap.erase(held);
}

void MapTile::Clear() {
  m_kTileMap.clear();
  m_kEntryMap.clear();
}
