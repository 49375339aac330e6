/*
 * Checks the size of the world map data, then prepares the blocked tiles of each block under its
 * name. Decorations and cities are not copied out in advance but read from the kept message on
 * request. A refused message isn't kept, so those lookups then come back empty.
 */
#include "protocol/WorldMapFile.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace {

// A tile's id is its column + 1000 * its row.
constexpr uint64_t kMaxSide = 1000;

// The end is exclusive: start 10 with length 3 covers 10, 11 and 12, and length 0 covers nothing.
bool Covers(int64_t start, int64_t length, int64_t place) {
  return place >= start && place < start + length;
}

}  // namespace

void WorldMapFile::Obstacles::Block(uint64_t x, uint64_t y, uint64_t width, uint64_t depth) {
  // A width of 5 from column 13 would end at 18; clipped to 15, it blocks columns 13 and 14. A
  // start beyond the block blocks nothing.
  const uint64_t endX = std::min<uint64_t>(x + width, kBlockSide);
  const uint64_t endY = std::min<uint64_t>(y + depth, kBlockSide);
  for (uint64_t i = x; i < endX; ++i) {
    for (uint64_t j = y; j < endY; ++j) blocked_[i][j] = true;
  }
}

WorldMapFile::WorldMapFile(std::shared_ptr<const Protocol::ST_WorldMapData_PB> data) {
  if (!data) return;
  const uint64_t width = uint64_t{data->blockBorderX} * data->worldBorderX;
  const uint64_t height = uint64_t{data->blockBorderY} * data->worldBorderY;
  // Obstacles has a fixed side, so blocks of another size can't be held. 66 blocks of 15 make 990
  // tiles and pass; 67 make 1005 and are refused.
  if (data->blockBorderX != kBlockSide || data->blockBorderY != kBlockSide || width == 0 || height == 0 ||
      width > kMaxSide || height > kMaxSide) {
    engine::Log::Error("The world map data file has an impossible size: " + std::to_string(width) + " by " +
                       std::to_string(height) + " tiles");
    return;
  }
  width_ = static_cast<int>(width);
  height_ = static_cast<int>(height);
  for (const auto& block : data->blockList) {
    Obstacles obstacles;
    for (const auto& decoration : block->decoList) {
      if (decoration->isObstacle)
        obstacles.Block(decoration->px, decoration->py, decoration->lx, decoration->ly);
    }
    // Of blocks with the same name the last one counts here; one without a name is filed under the
    // empty name.
    obstacles_[block->blockName.value_or("")] = obstacles;
  }
  data_ = std::move(data);
}

std::shared_ptr<Protocol::ST_WorldMapData_PB> WorldMapFile::DecodeWithTiles(std::string_view bytes) {
  engine::WireInput input(bytes);
  // Room for one record per tile of the largest world, 1,000,000 more; it has to be granted before
  // Read starts.
  input.elementsLeft += kMaxSide * kMaxSide;
  const auto data = std::make_shared<Protocol::ST_WorldMapData_PB>();
  data->Read(bytes, input);
  return data;
}

const WorldMapFile::Obstacles& WorldMapFile::ObstaclesOf(const std::string& block) const {
  // Static, so that the reference returned for an unknown name stays valid.
  static const Obstacles none;
  const auto found = obstacles_.find(block);
  return found == obstacles_.end() ? none : found->second;
}

std::vector<WorldMapFile::Placed> WorldMapFile::DecorationsOf(const std::string& block, int originX,
                                                              int originY) const {
  std::vector<Placed> placed;
  if (!data_) return placed;
  const auto& blocks = data_->blockList;
  const auto found =
      std::find_if(blocks.begin(), blocks.end(), [&](const auto& b) { return b->blockName == block; });
  if (found == blocks.end()) return placed;
  for (const auto& decoration : (*found)->decoList) {
    placed.push_back({decoration, int64_t{originX} + decoration->px, int64_t{originY} + decoration->py});
  }
  return placed;
}

std::vector<std::shared_ptr<Protocol::ST_WorldCityData_PB>> WorldMapFile::Cities() const {
  return data_ ? data_->cityList : std::vector<std::shared_ptr<Protocol::ST_WorldCityData_PB>>();
}

bool IsInTerritory(const Protocol::ST_WorldCityData_PB& city, int64_t x, int64_t y) {
  // A city at column 100 with a delta of -5 and an area of 12 owns columns 95 to 106.
  return Covers(int64_t{city.px} + city.resDeltaX, city.resAreaX, x) &&
         Covers(int64_t{city.py} + city.resDeltaY, city.resAreaY, y);
}
