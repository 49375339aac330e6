#pragma once

#include <cstdint>
#include <unordered_set>

// What stands on the tiles of the world map.
class MapTile {
 public:
  bool CheckTileIsObstacle(int32_t iTileID) const { return m_kObstacles.contains(iTileID & 0xFFFFF); }

  std::unordered_set<int32_t> m_kObstacles;  // ids without a server
};
