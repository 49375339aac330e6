#pragma once

#include <vector>

#include "protocol/Map.h"

// The tiles of the main city, as its obstacle file describes them.
class CityGrid {
 public:
  static constexpr int Free = 0, Blocked = -1, Unreachable = -2;
  // A tile's id is its column + 200 * its row.
  static constexpr uint32_t kMaxSide = 200;

  // The first and last columns and rows; none when the last lies before the first.
  struct Area {
    int minX = 0, minY = 0, maxX = -1, maxY = -1;
  };

  CityGrid() = default;
  // Listed tiles outside the grid are passed over.
  explicit CityGrid(const Protocol::ST_MapData_PB& data);

  int Columns() const { return columns_; }
  int Rows() const { return rows_; }
  bool Contains(int x, int y) const { return x >= 0 && y >= 0 && x < columns_ && y < rows_; }
  int At(int x, int y) const { return tiles_[Index(x, y)]; }
  // Around all free tiles.
  Area Placeable() const;

 private:
  size_t Index(int x, int y) const {
    return static_cast<size_t>(x) * static_cast<size_t>(rows_) + static_cast<size_t>(y);
  }
  void Mark(const std::vector<std::shared_ptr<Protocol::ST_Vector2Int_PB>>& tiles, int mark);

  int columns_ = 0;
  int rows_ = 0;
  std::vector<int> tiles_;
};
