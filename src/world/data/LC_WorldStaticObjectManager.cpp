#include "world/data/LC_WorldStaticObjectManager.h"

#include "config/LC_DBManager.h"
#include "engine/assets/TextAsset.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "net/NW_Helper.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"

using engine::Value;

static constexpr int32_t side = WorldMapFile::kBlockSide;

int32_t LC_WorldStaticObjectManager::ChunkID(int32_t iColumn, int32_t iRow) {
  return static_cast<int32_t>(iColumn + int64_t{iRow} * (LC_Helper::WORLD_MAP_WIDTH / side) + 1);
}

void LC_WorldStaticObjectManager::Init() {
  if (m_kParseThread || m_bAsyncLoadFinish) return;
  const auto asset = AssetBundleManager::Instance()->LoadAsset<engine::TextAsset>(
      std::string(m_kWorldDataPBBundleName), m_kWorldDataPBBundleName);
  if (!asset) return;
  m_kParseThread = std::make_unique<engine::BackgroundThread>([this, bytes = asset->Bytes()] {
    if (auto data = NW_Helper::DeserializeProtocol<Protocol::ST_WorldMapData_PB>(bytes))
      m_kParsed.emplace(std::move(data));
  });
  engine::DestroyNow(asset);
}

bool LC_WorldStaticObjectManager::IsAsyncLoadFinish() {
  if (!m_kParseThread || !m_kParseThread->Finished()) return m_bAsyncLoadFinish;
  m_kParseThread = nullptr;
  if (!m_kParsed) return false;

  theWorldMapData = *std::exchange(m_kParsed, std::nullopt);
  LC_Helper::WORLD_MAP_WIDTH = theWorldMapData.Width();
  LC_Helper::WORLD_MAP_HEIGHT = theWorldMapData.Height();
  blockID_ObstacleMapDic = theWorldMapData.AllObstacles();
  _initBramblesAreaData();
  _initBlockDecoList();
  m_bAsyncLoadFinish = true;
  LC_WorldManager::Instance()->InitCityWarAreaData();
  RefreshOnTilesChange();
  return true;
}

void LC_WorldStaticObjectManager::_initBramblesAreaData() {
  for (const auto& row : LC_DBManager::Instance()->m_kCSVWorldEntryConfig->m_kDataEntryTable) {
    const std::vector<std::string_view> parts = engine::Split(row.LandformsRange, ' ');
    std::vector<float> numbers;
    for (const std::string_view part : parts)
      if (const auto number = engine::ReadNumber<int32_t>(part))
        numbers.push_back(static_cast<float>(*number));
    if (parts.size() != 4 || numbers.size() != 4) continue;
    const engine::Rect area{numbers[0], numbers[1], numbers[2], numbers[3]};
    if (std::ranges::find(bramblesAreaSet, area) == bramblesAreaSet.end()) bramblesAreaSet.push_back(area);
  }
}

void LC_WorldStaticObjectManager::_initBlockDecoList() {
  constexpr int32_t lastChunk = 99999;  // the rows above are the border's pieces
  for (const auto& row : LC_DBManager::Instance()->m_kCSVWorldMapConfig->m_kDataEntryTable)
    if (row.ID <= lastChunk) blockID_resNameDic[row.ID] = row.ResName;
}

const WorldMapFile::Obstacles& LC_WorldStaticObjectManager::GetObstacleMap(int32_t iChunkID) {
  static const WorldMapFile::Obstacles m_kEmptyObstacleMap;
  IsAsyncLoadFinish();
  const auto piece = blockID_resNameDic.find(iChunkID);
  if (piece == blockID_resNameDic.end()) return m_kEmptyObstacleMap;
  const auto grid = blockID_ObstacleMapDic.find(piece->second);
  return grid == blockID_ObstacleMapDic.end() ? m_kEmptyObstacleMap : grid->second;
}

std::vector<WorldMapFile::Placed> LC_WorldStaticObjectManager::GetDecorations(int32_t iChunkID) {
  IsAsyncLoadFinish();
  const auto piece = blockID_resNameDic.find(iChunkID);
  if (piece == blockID_resNameDic.end()) return {};
  const engine::Vector2 origin = LC_Helper::GetChunkPos(iChunkID);
  return theWorldMapData.DecorationsOf(piece->second, static_cast<int>(origin.x), static_cast<int>(origin.y));
}

std::vector<LC_WorldStaticObjectManager::City> LC_WorldStaticObjectManager::GetWorldMapCityList() {
  IsAsyncLoadFinish();
  return theWorldMapData.Cities();
}

LC_WorldStaticObjectManager::City LC_WorldStaticObjectManager::_findCity(uint32_t uiCityID) {
  for (const City& city : GetWorldMapCityList())
    if (city->cityID == uiCityID) return city;
  return nullptr;
}

Value LC_WorldStaticObjectManager::GetWorldCityData(uint32_t uiCityID) {
  const City city = _findCity(uiCityID);
  if (!city) return {};
  return Value(Value::Map{{"px", city->px},
                          {"py", city->py},
                          {"resAreaX", city->resAreaX},
                          {"resAreaY", city->resAreaY},
                          {"resDeltaX", city->resDeltaX},
                          {"resDeltaY", city->resDeltaY},
                          {"territoryAreaX", city->territoryAreaX},
                          {"territoryAreaY", city->territoryAreaY},
                          {"territoryDeltaX", city->territoryDeltaX},
                          {"territoryDeltaY", city->territoryDeltaY}});
}

bool LC_WorldStaticObjectManager::CheckIsInCityTerritory(uint32_t uiCityID, int32_t iTileID) {
  const City city = _findCity(uiCityID);
  const engine::Vector2 tile = LC_Helper::ComputeWorldTile2DPos2(iTileID);
  return city && IsInTerritory(*city, static_cast<int64_t>(tile.x), static_cast<int64_t>(tile.y));
}

bool LC_WorldStaticObjectManager::CheckRectInBramble(int32_t x, int32_t y, int32_t iWidth, int32_t iHeight) {
  IsAsyncLoadFinish();
  const engine::Rect rect{static_cast<float>(x), static_cast<float>(y), static_cast<float>(iWidth),
                          static_cast<float>(iHeight)};
  return std::ranges::any_of(bramblesAreaSet, [&](const engine::Rect& area) {
    return rect.Right() > area.x && area.Right() > rect.x && rect.Top() > area.y && area.Top() > rect.y;
  });
}

// For scripts a grid is a list of columns, each a list of flags.
static Value ToScript(const WorldMapFile::Obstacles& grid) {
  Value::List columns;
  for (int x = 0; x < side; ++x) {
    Value::List column;
    for (int y = 0; y < side; ++y) column.emplace_back(grid.At(x, y));
    columns.emplace_back(std::move(column));
  }
  return Value(std::move(columns));
}

static WorldMapFile::Obstacles FromScript(const Value& value) {
  WorldMapFile::Obstacles grid;
  const auto columns = engine::FromValue<std::vector<std::vector<Value>>>(value);
  for (size_t x = 0; x < columns.size(); ++x)
    for (size_t y = 0; y < columns[x].size(); ++y)
      if (columns[x][y].Flag()) grid.Block(x, y, 1, 1);
  return grid;
}

void Describe(engine::Class<LC_WorldStaticObjectManager>& type) {
  using T = LC_WorldStaticObjectManager;
  constexpr auto getGrids = [](T& map) {
    map.IsAsyncLoadFinish();
    Value::Map grids;
    for (const auto& [piece, grid] : map.blockID_ObstacleMapDic) grids.Set(piece, ToScript(grid));
    return Value(std::move(grids));
  };
  constexpr auto setGrids = [](T& map, const Value& grids) {
    WorldMapFile::ObstaclesByBlock read;
    for (const auto& [piece, grid] : grids.AllPairs()) read[piece.Text()] = FromScript(grid);
    map.blockID_ObstacleMapDic = std::move(read);
  };
  type.Scriptable()
      .StaticProperty<&T::Instance>()
      .Constant("m_kWorldDataPBBundleName", T::m_kWorldDataPBBundleName)
      .Constant("m_kWorldDataPBAssetPath", T::m_kWorldDataPBAssetPath)
      .Property<getGrids, setGrids>("blockID_ObstacleMapDic")
      .Method<&T::Init>()
      .Method<[](T& map, int32_t iChunkID) { return ToScript(map.GetObstacleMap(iChunkID)); }>(
          "GetObstacleMap")
      .Property<&T::StaticObjectsFolder>()
      .Method<&T::UpdateStaticObjectByChunks>()
      .Method<&T::RefreshOnTilesChange>()
      .Method<&T::DoUpdate>()
      .Method<&T::InitPrefab>()
      .Method<&T::ClearPrefab>()
      .Method<&T::UnLoad>()
      .Method<&T::IsInView>()
      .Method<&T::GetWorldMapCityList>()
      .Method<&T::GetWorldCityData>()
      .Method<&T::CheckIsInCityTerritory>()
      .Method<&T::CheckRectInBramble>();
}
