/*
 * Lays the city's tile lists over a grid stored column by column, and finds the rectangle around
 * what stays free.
 */
#include "protocol/CityGrid.h"

#include <algorithm>

CityGrid::CityGrid(const Protocol::ST_MapData_PB& data)
    : columns_(static_cast<int>(std::min(data.cityBorderX, kMaxSide))),
      rows_(static_cast<int>(std::min(data.cityBorderY, kMaxSide))),
      tiles_(static_cast<size_t>(columns_) * static_cast<size_t>(rows_), Free) {
  // The order decides for a tile in both lists: it ends as Unreachable.
  Mark(data.obstacleList, Blocked);
  Mark(data.unreachableList, Unreachable);
}

void CityGrid::Mark(const std::vector<std::shared_ptr<Protocol::ST_Vector2Int_PB>>& tiles, int mark) {
  for (const auto& tile : tiles) {
    if (Contains(tile->X, tile->Y)) tiles_[Index(tile->X, tile->Y)] = mark;
  }
}

CityGrid::Area CityGrid::Placeable() const {
  // Starts inside out, so the first free tile sets all four bounds; without one the area stays
  // empty.
  Area area{columns_, rows_, -1, -1};
  for (int x = 0; x < columns_; ++x) {
    for (int y = 0; y < rows_; ++y) {
      if (At(x, y) != Free) continue;
      area = {std::min(area.minX, x), std::min(area.minY, y), std::max(area.maxX, x), std::max(area.maxY, y)};
    }
  }
  return area;
}
