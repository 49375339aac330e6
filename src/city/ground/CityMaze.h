#pragma once

#include <memory>

#include "city/ground/Footprints.h"
#include "engine/core/Object.h"
#include "protocol/CityGrid.h"

class PathFinder;

// Which tiles of the main city are free of rocks and water. What stands on them is the scene's business.
class CityMaze {
 public:
  static constexpr const char* m_kCityMazeBundleName = "citymaze.bd";

  explicit CityMaze(bool show = false);
  ~CityMaze();

  // Without a readable file the grid is empty, and nothing fits anywhere.
  void LoadMazeData();

  // Whether all its tiles lie in the city and are free. Fractions are cut off.
  bool CheckTilePos(const engine::Rect& rect) const;
  bool CheckTilePos(engine::Vector2 tilePos, int32_t width, int32_t height) const;
  // The same, but gives up at once outside CanPlaceRect.
  bool CheckTilePos_youhua(int32_t tx, int32_t ty, int32_t lx, int32_t ly) const;
  // Whether, besides, no object of the city stands there.
  bool checkEmpty(int32_t tx, int32_t ty, int32_t lx, int32_t ly) const;
  bool checkEmpty_youhua(int32_t tx, int32_t ty, int32_t lx, int32_t ly) const;
  // The corner of the empty square nearest to the main building; without one, the tile in the view's middle.
  engine::Vector2 GetEmptyTile(int32_t width) const;

  // Tells the path finder which footprints have come and gone.
  void RefreshObstacle(const Footprints& newSet, const Footprints& oldSet);

  // The path finder's origin is the lower left corner of CanPlaceRect.
  engine::Vector2 CityToPathFind(engine::Vector2 tile) const { return tile - _origin(); }
  engine::Vector2 PathFindToCity(engine::Vector2 point) const { return point + _origin(); }

  // ---- For developers: a plate over each blocked tile, and the lines between the tiles
  void CreateMaze();
  void ShowMaze() { _setShown(true); }
  void HideMaze() { _setShown(false); }
  void DrawGrid() const;

  RectInt CanPlaceRect;                             // around all free tiles; its far edges belong to it
  const std::unique_ptr<PathFinder> m_kPathFinder;  // finds no route until the grid is loaded

 private:
  engine::Vector2 _origin() const { return {float(CanPlaceRect.x), float(CanPlaceRect.y)}; }
  void _initPathFinder();
  void _setShown(bool show);

  CityGrid mazeData;
  bool bShowMaze;
  engine::Ref<engine::SceneObject> m_MazeObj;
};
void Describe(engine::Class<CityMaze>& type);
