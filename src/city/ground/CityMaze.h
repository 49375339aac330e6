#pragma once

#include "city/ground/Footprints.h"

// Which tiles of the main city are free of rocks and water.
class CityMaze {
 public:
  static constexpr const char* m_kCityMazeBundleName = "citymaze.bd";

  void LoadMazeData();
  // Whether all its tiles lie in the city and are free.
  bool CheckTilePos(const engine::Rect& rect) const;
  // The corner of an empty square near the main building.
  engine::Vector2 GetEmptyTile(int32_t width) const;
  void RefreshObstacle(const Footprints& newSet, const Footprints& oldSet);

  RectInt CanPlaceRect;  // around all free tiles; its far edges belong to it
};
