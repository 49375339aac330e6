#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

// Which entries stand on the tiles of the world map, and which tiles the land itself blocks. Its tile ids are
// column + 1000 * row, without a server.
class MapTile {
 public:
  using Tiles = std::vector<int32_t>;

  const std::unordered_map<uint64_t, Tiles>& EntryMap() const { return m_kEntryMap; }

  bool CheckTileIsObstacle(int32_t iTileID) const;
  bool CheckTileIsObstacle(int32_t x, int32_t y) const;
  // A tile outside the world is taken, too, by entry 0.
  bool CheckTileIsToken(int32_t iTileID, uint64_t& ulEntryID) const;

  // In place of where it stood before.
  void AddEntry(uint64_t ulEntryID, int32_t x, int32_t y, int32_t iWidth, int32_t iHeight);
  void TakenTile(uint64_t ulEntryID, Tiles kTiles);
  // Frees the entry's tiles, but for those that another one has taken since.
  void DropTile(uint64_t ulEntryID);
  void Clear();

 private:
  std::unordered_map<int32_t, uint64_t> m_kTileMap;
  std::unordered_map<uint64_t, Tiles> m_kEntryMap;
};
