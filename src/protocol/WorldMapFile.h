#pragma once

#include <array>
#include <map>
#include <string>

#include "protocol/Map.h"

// The static world, as the world map data file describes it: its size, what stands on each block of 15 by 15
// tiles, and the fixed cities. Never changes once it is made, so any thread may read it.
class WorldMapFile {
 public:
  static constexpr int kBlockSide = 15;

  // The blocked tiles of a block.
  class Obstacles {
   public:
    bool At(int x, int y) const { return blocked_[static_cast<size_t>(x)][static_cast<size_t>(y)]; }
    // Clipped to the block.
    void Block(uint64_t x, uint64_t y, uint64_t width, uint64_t depth);

   private:
    std::array<std::array<bool, kBlockSide>, kBlockSide> blocked_{};
  };
  using ObstaclesByBlock = std::map<std::string, Obstacles, std::less<>>;

  // A decoration on the tile of the world where its footprint begins.
  struct Placed {
    std::shared_ptr<Protocol::ST_DecoData_PB> decoration;
    int64_t x, y;
  };

  // 990 by 990 tiles with nothing on them: what holds until a file is there.
  WorldMapFile() = default;
  // The same for no message, or for one whose size can't be used; that is logged.
  explicit WorldMapFile(std::shared_ptr<const Protocol::ST_WorldMapData_PB> data);

  // The server's copy has a record for each tile, more than a message may have. Throws engine::WireError.
  static std::shared_ptr<Protocol::ST_WorldMapData_PB> DecodeWithTiles(std::string_view bytes);

  int Width() const { return width_; }
  int Height() const { return height_; }
  // Blocks are named after their templates; one without a record is free.
  const Obstacles& ObstaclesOf(const std::string& block) const;
  const ObstaclesByBlock& AllObstacles() const { return obstacles_; }
  std::vector<Placed> DecorationsOf(const std::string& block, int originX, int originY) const;
  std::vector<std::shared_ptr<Protocol::ST_WorldCityData_PB>> Cities() const;

 private:
  int width_ = 990;
  int height_ = 990;
  std::shared_ptr<const Protocol::ST_WorldMapData_PB> data_;
  ObstaclesByBlock obstacles_;
};

// Whether a tile belongs to the city's resource area, which may begin before the city.
bool IsInTerritory(const Protocol::ST_WorldCityData_PB& city, int64_t x, int64_t y);
