/*
 * Puts the world map together and writes it for client and server. saveWorldMap gathers cities and
 * the tiles of all blocks into the city part; SaveDecoData stores the decoration part; CombineData
 * reads both, pairs their tiles one to one and writes the two final maps. The parts must therefore
 * be up to date before the merge. The remaining functions use finished maps to place cities in the
 * scene, log figures or compare two maps.
 */
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "tools/mapeditor/BlockEntity.h"
#include "tools/mapeditor/CityEntity.h"
#include "tools/mapeditor/MapEditor.h"
#include "tools/mapeditor/MapFiles.h"

namespace MapEditorNS {

using engine::Concat;
using engine::Log;
using engine::Ref;
using Protocol::ST_TileData_PB;

namespace {

void SavePart(const std::string& path, const MapEditor::WorldMap& part) {
  MapFiles::Instance()->Write(path, MapEditor::SerializeProtocol(part));
  Log::Info("保存成功！" + path);
}

// In the order in which the levels first appear.
void LogLevelCounts(const MapEditor::WorldMap& map) {
  std::vector<std::pair<uint32_t, int>> counts;
  size_t last = 0;  // neighbours mostly have the same level
  for (const auto& tile : map.tileList) {
    // The test for empty comes first because counts[last] has no element before the first tile.
    if (counts.empty() || counts[last].first != tile->resourceLevel) {
      last =
          std::ranges::find(counts, tile->resourceLevel, &std::pair<uint32_t, int>::first) - counts.begin();
      // A level not found yields the index just past the end, which is where the new entry lands,
      // so last is valid either way.
      if (last == counts.size()) counts.emplace_back(tile->resourceLevel, 0);
    }
    ++counts[last].second;
  }
  for (const auto& [level, count] : counts) Log::Info(Concat(level, ", ", count));
}

std::runtime_error TileError(const ST_TileData_PB& tile, std::string_view what) {
  return std::runtime_error(Concat("the tile (", tile.px, ", ", tile.py, ") ", what));
}

}  // namespace

MapEditor::WorldMap MapEditor::NewWorldMap() const {
  WorldMap map = NewSlotData();
  map.blockBorderX = map.blockBorderY = BlockBorderL;
  return map;
}

// Takes the tiles from the slot files, not from the scene, so edits to slots have to be saved
// beforehand.
void MapEditor::saveWorldMap() {
  const auto blocks = Blocks();
  if (blocks.empty()) throw std::runtime_error("there are no blocks; ReadWorldMapConfigLuaTable makes them");
  WorldMap map = NewWorldMap();
  for (const Ref<CityEntity>& city : Cities()) {
    if (city->Px < 0 || city->Py < 0 || city->Px >= WorldWidth() || city->Py >= WorldHeight())
      throw std::runtime_error(city->Owner()->Name() + " lies outside the world");
    map.cityList.push_back(city->ToPB());
  }
  const std::set<Tile> obstacles = GetCityObstacleList();
  // Spares the tiles of blocks without a city the search among the obstacles.
  std::set<Tile> blocksWithCities;
  for (const Tile& tile : obstacles) blocksWithCities.insert(BlockOf(tile));
  // Must run before the loop below: it writes the owners into the slot files that the loop reads.
  RefreshBelongCityArr();

  Log::Info(Concat("blockArr num:", blocks.size()));
  map.tileList.reserve(WorldWidth() * WorldHeight());
  for (const Ref<BlockEntity>& block : blocks) {
    const bool hasCity = blocksWithCities.contains(PosOf(*block));
    const auto data = readBlockSlotData(*block);
    for (auto& tile : data->tileList) {
      // Replaces whatever the slot file says. The change goes into the map alone, as the block's
      // data isn't written back.
      tile->isAvaliable = !hasCity || !obstacles.contains(Tile(tile->px, tile->py));
      map.tileList.push_back(std::move(tile));
    }
  }
  // Counts the levels as they are in the slot files, before the rings change them; the picture
  // below shows them afterwards.
  LogLevelCounts(map);
  ApplyEdgeRings(map);
  saveResMap(map.tileList);
  SaveCityData(map);
}

// A tile takes the level of the first ring that reaches it from the world's edge.
void MapEditor::ApplyEdgeRings(WorldMap& map) const {
  // Counts the leading entries that are greater than their own index and stops at the first that
  // isn't: {10, 20, 0} gives 2 rings.
  int rings = 0;
  while (rings < std::ssize(ResourceArea) && rings < ResourceArea[rings]) ++rings;
  if (rings == 0) return;
  // The outermost tiles on both sides have distance 0.
  const auto fromEdge = [](int64_t place) { return std::min(place, fullWorldSide - 1 - place); };
  for (const auto& tile : map.tileList) {
    const int64_t distance = std::min(fromEdge(tile->px), fromEdge(tile->py));
    for (int ring = 0; ring < rings; ++ring) {
      // With the rings {10, 20}, distance 10 gets level 1, 11 gets level 2, and 21 keeps the level
      // it had.
      if (ResourceArea[ring] < distance) continue;
      tile->resourceLevel = ring + 1;
      break;
    }
  }
}

// Being a set, it holds a tile under two cities once.
std::set<MapEditor::Tile> MapEditor::GetCityObstacleList() const {
  std::set<Tile> tiles;
  for (const Ref<CityEntity>& city : Cities())
    ForeachTile(city->Px, city->Py, city->CityAreaX, city->CityAreaY,
                [&](int x, int y) { tiles.emplace(x, y); });
  return tiles;
}

void MapEditor::RefreshBelongCityArr() const {
  std::map<Tile, std::map<Tile, std::vector<uint32_t>>> owners;  // by block, then by tile
  for (const Ref<CityEntity>& city : Cities())
    ForeachResourceTile(*city,
                        [&](int x, int y) { owners[BlockOf({x, y})][{x, y}].push_back(city->CityID); });

  for (const Ref<BlockEntity>& block : Blocks()) {
    const auto data = readBlockSlotData(*block);
    // Cleared in every block, so a city that has moved or gone leaves no owner behind.
    for (const auto& tile : data->tileList) tile->belongCityList.clear();
    // A tile may belong to several cities. For one without an owner the lookup adds an empty list,
    // which is the right value for it.
    if (const auto owned = owners.find(PosOf(*block)); owned != owners.end())
      for (const auto& tile : data->tileList) tile->belongCityList = owned->second[Tile(tile->px, tile->py)];
    writeBlockSlotData(*block, *data);
  }
}

void MapEditor::SaveCityData(const WorldMap& worldMapCityData) {
  SavePart(MapFiles::Instance()->CityPart(), worldMapCityData);
}

void MapEditor::SaveDecoData(const WorldMap& worldMapDecoData) {
  SavePart(MapFiles::Instance()->DecoPart(), worldMapDecoData);
}

void MapEditor::CombineData() const {
  const MapFiles& files = *MapFiles::Instance();
  const auto decoPart = ReadWorldMap(files.DecoPart()), cityPart = ReadWorldMap(files.CityPart());

  // The city part's tiles that no tile of the decoration part has been paired with yet.
  const uint32_t width = WorldWidth(), height = WorldHeight();
  // One place for each tile of the world, x by x: with a height of 900, tile (2, 5) is at 2 * 900
  // + 5 = 1805. The bounds check in placeOf keeps two tiles from sharing a place.
  std::vector<const ST_TileData_PB*> unpaired(size_t{width} * height);
  const auto placeOf = [&](const ST_TileData_PB& tile) -> const ST_TileData_PB*& {
    if (tile.px >= width || tile.py >= height) throw TileError(tile, "lies outside the world");
    return unpaired[size_t{tile.px} * height + tile.py];
  };
  for (const auto& tile : cityPart->tileList)
    if (std::exchange(placeOf(*tile), tile.get())) throw TileError(*tile, "is in the city part twice");

  // Of the decoration part's tiles only the obstacles are new; the rest is what the last merge wrote.
  for (const auto& tile : decoPart->tileList) {
    // Taking the pointer out marks the tile as paired. Null means that the city part lacks it, or
    // that an earlier decoration tile has already taken it.
    const ST_TileData_PB* cityTile = std::exchange(placeOf(*tile), nullptr);
    if (!cityTile) throw TileError(*tile, "is missing in the city part");
    if (!tile->isAvaliable && !cityTile->isAvaliable) ReportConflict(*tile, *cityPart);
    // A tile is free only if both parts leave it free; level and owners come from the city part.
    tile->isAvaliable = tile->isAvaliable && cityTile->isAvaliable;
    tile->resourceLevel = cityTile->resourceLevel;
    tile->belongCityList = cityTile->belongCityList;
  }
  // What is still here had no partner, so past this point the two parts cover the same tiles.
  for (const ST_TileData_PB* tile : unpaired)
    if (tile) throw TileError(*tile, "is missing in the decoration part");

  WorldMap map = NewWorldMap();
  // The lists may be moved only now, as ReportConflict reads the city list during the loop.
  map.cityList = std::move(cityPart->cityList);
  map.blockList = std::move(decoPart->blockList);
  map.tileList = std::move(decoPart->tileList);
  SaveWorldMapPBClientServer(map);
  Log::Info(Concat("写入完成,客户端/服务器PB分别在: \r\n", files.ClientMap(), "\r\n", files.ServerMap()));
}

void MapEditor::ReportConflict(const ST_TileData_PB& tile, const WorldMap& cityPart) const {
  Log::Warning(Concat("x:", tile.px, " y:", tile.py, "  城市位置和障碍物冲突！"));
  // Names a city only where the tile is the city's own position; elsewhere in its area the warning
  // stands alone.
  for (const auto& city : cityPart.cityList)
    if (city->px == tile.px && city->py == tile.py) Log::Error("城市id：" + GetCityName(city->cityID));
}

void MapEditor::SaveWorldMapPBClientServer(const WorldMap& worldMapData) {
  MapFiles& files = *MapFiles::Instance();
  // The client's map has all the lists but the tiles, which go to the server alone.
  const WorldMap withoutTiles{.worldBorderX = worldMapData.worldBorderX,
                              .worldBorderY = worldMapData.worldBorderY,
                              .blockBorderX = worldMapData.blockBorderX,
                              .blockBorderY = worldMapData.blockBorderY,
                              .decoList = worldMapData.decoList,
                              .cityList = worldMapData.cityList,
                              .blockList = worldMapData.blockList};
  files.Write(files.ClientMap(), SerializeProtocol(withoutTiles));
  files.Write(files.ServerMap(), SerializeProtocol(worldMapData));
}

// Gives the name of the scene object, not CityName, and an empty text if no city has the ID.
std::string MapEditor::GetCityName(int cityId) const {
  for (const Ref<CityEntity>& city : Cities())
    if (city->CityID == cityId) return city->Owner()->Name();
  return "";
}

// Brings the scene's cities in line with the client map, matched by ID: a city the map has moves
// to its place there, one it lacks is destroyed. CityID must be set beforehand, and cities found
// only in the map are not created.
void MapEditor::GetCityData() {
  const auto map = ReadWorldMap(MapFiles::Instance()->ClientMap());
  for (const Ref<CityEntity>& city : Cities()) {
    if (!city) continue;  // it lay below one that was destroyed
    const auto stored = std::ranges::find_if(
        map->cityList, [&](const auto& each) { return int64_t{each->cityID} == city->CityID; });
    if (stored == map->cityList.end()) {
      engine::DestroyNow(city->Owner());
      continue;
    }
    city->Px = (*stored)->px;
    city->Py = (*stored)->py;
    city->SetPositionByData();
  }
}

void MapEditor::recordAllDeco() {
  const auto map = ReadWorldMap(MapFiles::Instance()->ClientMap());
  Log::Info(Concat("城市数目", map->cityList.size()));
  Log::Info(Concat("地块数目", map->blockList.size()));
  Log::Info(Concat(map->blockBorderX, "   ", map->blockBorderY, "   ", map->worldBorderX, "   ",
                   map->worldBorderY));
}

// Compares tiles by their place in the lists, up to the end of the shorter one, so the result
// means something only if both maps list their tiles in the same order.
void MapEditor::testIsSame() {
  const auto other = ReadWorldMap(MapFiles::Instance()->OtherMap());
  const auto ours = ReadWorldMap(MapFiles::Instance()->ServerMap());
  Log::Info(Concat(ours->tileList.size(), ',', other->tileList.size()));
  for (size_t i = 0; i < std::min(ours->tileList.size(), other->tileList.size()); ++i) {
    const ST_TileData_PB& tile = *ours->tileList[i];
    if (tile.isAvaliable != other->tileList[i]->isAvaliable) Log::Info(Concat('X', tile.px, ',', tile.py));
  }
}

}  // namespace MapEditorNS
