#pragma once

#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Singletons.h"
#include "engine/core/Threads.h"
#include "engine/core/Value.h"
#include "protocol/WorldMapFile.h"

// What never changes on the world map: its size, obstacles, brambles, decorations and cities. The file is
// read on another thread; until that is done every question is answered as for an empty world.
class LC_WorldStaticObjectManager : public engine::Object {
 public:
  using City = std::shared_ptr<Protocol::ST_WorldCityData_PB>;

  static constexpr const char* m_kWorldDataPBBundleName = "worlddata.bd";
  static constexpr const char* m_kWorldDataPBAssetPath =
      "GameProject/Bundle/WorldMapData/WorldMapDataPB.bytes";

  static LC_WorldStaticObjectManager* Instance() { return engine::PerGame<LC_WorldStaticObjectManager>(); }

  // Chunks of 15 by 15 tiles count from 1, row by row.
  static int32_t ChunkID(int32_t iColumn, int32_t iRow);

  // Needs the tables and the map's bundle.
  void Init();
  // Takes over what the thread has read, once it is done.
  bool IsAsyncLoadFinish();

  const WorldMapFile::Obstacles& GetObstacleMap(int32_t iChunkID);
  // On their tiles of the world.
  std::vector<WorldMapFile::Placed> GetDecorations(int32_t iChunkID);
  std::vector<City> GetWorldMapCityList();
  // Its corner and areas by their fields' names; none for an unknown city.
  engine::Value GetWorldCityData(uint32_t uiCityID);
  bool CheckIsInCityTerritory(uint32_t uiCityID, int32_t iTileID);
  // Rectangles that only touch don't overlap.
  bool CheckRectInBramble(int32_t x, int32_t y, int32_t iWidth, int32_t iHeight);

  // Decorations give way to what stands on their tiles. None are shown yet.
  void RefreshOnTilesChange() {}

 private:
  friend void Describe(engine::Class<LC_WorldStaticObjectManager>& type);

  void _initBramblesAreaData();
  void _initBlockDecoList();
  City _findCity(uint32_t uiCityID);

  WorldMapFile theWorldMapData;
  std::vector<engine::Rect> bramblesAreaSet;
  std::unordered_map<int32_t, std::string> blockID_resNameDic;  // the terrain piece of each chunk
  WorldMapFile::ObstaclesByBlock blockID_ObstacleMapDic;

  bool m_bAsyncLoadFinish = false;
  std::optional<WorldMapFile> m_kParsed;  // the thread's, while it runs
  std::unique_ptr<engine::BackgroundThread> m_kParseThread;
};
