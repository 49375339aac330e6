/*
 * Reads the city's tile grid from a bundle and answers whether a block of tiles is free.
 * LoadMazeData has to run first: it fills mazeData, frames the free tiles in CanPlaceRect and
 * hands the cells of that frame to the path finder. The CheckTilePos variants look at the grid
 * alone, while the checkEmpty variants go on to ask the city scene about its objects. GetEmptyTile
 * uses these tests to search outwards from the main building.
 */
#include "city/ground/CityMaze.h"

#include "app/devtools/ProfilerFactory.h"
#include "app/scenes/LC_SceneManager.h"
#include "city/ground/GuideLine.h"
#include "city/ground/PathFinder.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/LC_DBManager.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Class.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/physics/Physics.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "net/NW_Helper.h"
#include "protocol/City.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

using engine::Rect;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

namespace {

CityGrid ReadGrid() {
  const auto asset = AssetBundleManager::Instance()->LoadAsset<engine::TextAsset>(
      std::string(CityMaze::m_kCityMazeBundleName), CityMaze::m_kCityMazeBundleName);
  if (!asset) return {};
  const auto data = NW_Helper::DeserializeProtocol<Protocol::ST_MapData_PB>(asset->Bytes());
  // The asset can go at once, since the grid is built from the decoded data.
  engine::DestroyNow(asset);
  return data ? CityGrid(*data) : CityGrid();
}

Rect Block(int32_t x, int32_t y, int32_t width, int32_t height) {
  return {float(x), float(y), float(width), float(height)};
}

std::optional<RectInt> MainBuildingFootprint() {
  const auto store = Store<AS_Building>();
  const auto base =
      store ? store->GetBuildingEntryByBuidType(Protocol::BuildingType::BT_BASE_STATION) : nullptr;
  if (!base) return {};
  const auto* row = LC_DBManager::Instance()->m_kCSVBuildingConfig->GetEntryPtr(base->m_iBuildingTypeID);
  return RectInt{base->m_PosX, base->m_PosY, row->Width, row->Height};
}

Vector2 TileInView() {
  Vector3 middle;
  UT_Helper::GetMainCityCameraCenter(middle);
  return UT_Helper::CityPosToTile(middle);
}

}  // namespace

CityMaze::CityMaze(bool show) : m_kPathFinder(std::make_unique<PathFinder>()), bShowMaze(show) {}

// Defined here because the header only declares PathFinder, and the unique_ptr needs the full type
// to delete it.
CityMaze::~CityMaze() = default;

void CityMaze::LoadMazeData() {
  const ProfilerScope scope("LoadMazeData=====================");
  mazeData = ReadGrid();
  if (bShowMaze) CreateMaze();
  const CityGrid::Area area = mazeData.Placeable();
  // No tile is free, so CanPlaceRect and the path finder keep what they had.
  if (area.maxX < area.minX) return;
  // Width and height are one less than the number of tiles: free columns 3 to 10 give x 3 and
  // width 7, though there are 8 of them.
  CanPlaceRect = {area.minX, area.minY, area.maxX - area.minX, area.maxY - area.minY};
  _initPathFinder();
}

// Lists the cells column by column, each from bottom to top, so the cell (x, y) has the index (x -
// left) * (height + 1) + (y - bottom). The + 1 makes up for the inclusive far edges.
void CityMaze::_initPathFinder() {
  const auto& [left, bottom, width, height] = CanPlaceRect;
  std::vector<int32_t> cells;
  for (int32_t x = left; x <= left + width; ++x)
    for (int32_t y = bottom; y <= bottom + height; ++y) cells.push_back(mazeData.At(x, y));
  m_kPathFinder->Init(cells, width + 1, height + 1);
}

void CityMaze::RefreshObstacle(const Footprints& newSet, const Footprints& oldSet) {
  // Arrivals go first, departures second; footprints found in both sets are left out.
  m_kPathFinder->RefreshObstacle(CommonUtil::GetDifferenceSet(newSet, oldSet),
                                 CommonUtil::GetDifferenceSet(oldSet, newSet), CanPlaceRect);
}

// ---------------------------------------------------------------- what is free

bool CityMaze::CheckTilePos(const Rect& rect) const {
  // Without tiles it is free. Any other ends at the first tile beyond the grid, however large it is.
  if (rect.width <= 0 || rect.height <= 0) return true;
  // A fraction of a tile counts as one more step: a width of 2.5 tests three columns.
  for (float i = 0; i < rect.width; ++i) {
    for (float j = 0; j < rect.height; ++j) {
      // Compared as floats, since scripts may give any number.
      const float x = std::trunc(rect.x + i), y = std::trunc(rect.y + j);
      // Has to come before the casts, as converting a float beyond the range of int is undefined.
      const bool isInside = x >= 0 && y >= 0 && x < float(mazeData.Columns()) && y < float(mazeData.Rows());
      if (!isInside || mazeData.At(int(x), int(y)) != CityGrid::Free) return false;
    }
  }
  return true;
}

bool CityMaze::CheckTilePos(Vector2 tilePos, int32_t width, int32_t height) const {
  return CheckTilePos({tilePos.x, tilePos.y, float(width), float(height)});
}

bool CityMaze::CheckTilePos_youhua(int32_t tx, int32_t ty, int32_t lx, int32_t ly) const {
  if (lx <= 0 || ly <= 0) return true;
  const auto& [left, bottom, width, height] = CanPlaceRect;
  // With columns 3 to 10 (left 3, width 7) and lx 2, tx may be at most 3 + 8 - 2 = 9, which covers
  // 9 and 10. Subtracting on both sides avoids computing tx + lx, which could overflow for a large
  // tx.
  return tx >= left && ty >= bottom && tx - left <= width + 1 - lx && ty - bottom <= height + 1 - ly &&
         CheckTilePos(Block(tx, ty, lx, ly));
}

bool CityMaze::checkEmpty(int32_t tx, int32_t ty, int32_t lx, int32_t ly) const {
  const Rect block = Block(tx, ty, lx, ly);
  // The grid is tested first, so the scene is only searched for blocks that lie on free ground.
  return CheckTilePos(block) &&
         LC_SceneManager::Instance()->GetMainCity()->GetCityObjectListByRect(block).empty();
}

bool CityMaze::checkEmpty_youhua(int32_t tx, int32_t ty, int32_t lx, int32_t ly) const {
  return CheckTilePos_youhua(tx, ty, lx, ly) &&
         LC_SceneManager::Instance()->GetMainCity()->UnOverlapWithObjectByRect(Block(tx, ty, lx, ly));
}

// Tries the squares ring by ring. Those of the first ring touch the main building.
Vector2 CityMaze::GetEmptyTile(int32_t width) const {
  const std::optional<RectInt> base = MainBuildingFootprint();
  if (!base) return TileInView();
  const int32_t xMin = CanPlaceRect.x, xMax = xMin + CanPlaceRect.width;
  const int32_t yMin = CanPlaceRect.y, yMax = yMin + CanPlaceRect.height;
  // The number of rings it takes for the farthest side to reach the edge of CanPlaceRect. If it is
  // negative, no ring is tried and the view's middle is returned.
  const int32_t lastRing = std::max(
      {base->x - width - xMin, xMax - base->x - base->width, yMax - width - base->y, base->y - width - yMin});

  for (int32_t ring = 0; ring <= lastRing; ++ring) {
    // For a building on columns 20 to 23 and a square of width 2, ring 0 has left 18 (covering 18
    // and 19) and right 24, so both touch it. Each further ring moves one tile out, and a side
    // that meets the edge of CanPlaceRect stays there while the others go on.
    const int32_t left = std::max(base->x - ring - width, xMin);
    const int32_t bottom = std::max(base->y - ring - width, yMin);
    const int32_t right = std::min(base->x + base->width + ring, xMax - width + 1);
    const int32_t top = std::min(base->y + base->height + ring, yMax - width + 1);
    // Bottom and top rows come before the left and right columns, so within a ring the first hit
    // in this order wins.
    for (int32_t x = left; x <= right; ++x)
      for (const int32_t y : {bottom, top})
        if (checkEmpty_youhua(x, y, width, width)) return {float(x), float(y)};
    for (int32_t y = bottom; y <= top; ++y)
      for (const int32_t x : {left, right})
        if (checkEmpty_youhua(x, y, width, width)) return {float(x), float(y)};
  }
  return TileInView();
}

// ---------------------------------------------------------------- for developers

// It draws the tiles at twice their size.
void CityMaze::CreateMaze() {
  // Removes the earlier plates, so that a second call doesn't stack new ones on them.
  engine::DestroyNow(m_MazeObj);
  m_MazeObj = &SceneObject::New("MazeObj");
  const auto square = engine::MakeAsset<engine::Mesh>();
  square->SetPositions({{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}});
  square->SetTriangles({0, 1, 2, 0, 2, 3});
  const auto white = engine::MakeAsset<engine::Material>("Unlit");

  for (int x = 0; x < mazeData.Columns(); ++x) {
    for (int y = 0; y < mazeData.Rows(); ++y) {
      if (mazeData.At(x, y) == CityGrid::Free) continue;
      // Starts at height 500 and reaches down to -500, hitting terrain only. A blocked tile with
      // no terrain below its corner gets no plate.
      const engine::Ray down{{2 * float(x), 500, 2 * float(y)}, -Vector3::Up()};
      const auto ground = engine::Physics::Cast(down, 1000, 1u << int(LC_Helper::Layer::LY_TERRAIN));
      if (!ground) continue;
      auto& plate = SceneObject::New("Plane", &m_MazeObj->GetTransform()).Add<engine::MeshRenderer>();
      plate.SetMesh(square);
      plate.SetSharedMaterial(white);
      // The ray hits the tile's corner and the mesh runs from -1 to 1, so the plate moves by 1 to
      // be centred: tile 5 spans 10 to 12, with its plate at 11. It floats 1.5 above the ground.
      plate.GetTransform().SetPosition(ground->point + Vector3(1, 1.5f, 1));
    }
  }
  // Also sets bShowMaze, even if it was off when this was called.
  ShowMaze();
}

void CityMaze::_setShown(bool show) {
  // Kept even when there are no plates yet, as LoadMazeData reads it to decide whether to create
  // them.
  bShowMaze = show;
  if (m_MazeObj) m_MazeObj->SetActive(show);
}

// Covers the whole grid, not just CanPlaceRect, with one line at the lower edge of each column and
// row.
void CityMaze::DrawGrid() const {
  const engine::Color blue{0, 0, 1};
  const auto width = float(mazeData.Columns()), height = float(mazeData.Rows());
  for (float x = 0; x < width; ++x) DrawGuideLine({x, 0}, {x, height}, blue);
  for (float y = 0; y < height; ++y) DrawGuideLine({0, y}, {width, y}, blue);
}

void Describe(engine::Class<CityMaze>& type) {
  using T = CityMaze;
  // CheckTilePos is overloaded, so the variant for scripts must be picked by its parameter.
  type.Method<engine::Overload<const Rect&>(&T::CheckTilePos)>()
      .Method<&T::GetEmptyTile>()
      .Method<&T::CityToPathFind>()
      .Method<&T::PathFindToCity>();
}
