#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/core/Singletons.h"
#include "engine/core/Threads.h"
#include "engine/core/Value.h"
#include "engine/graphics/FrameMeshes.h"
#include "protocol/WorldMapFile.h"

namespace engine {
class SceneObject;
class Transform;
}  // namespace engine
struct StaticObjectEntryData;

// What never changes on the world map: its size, obstacles, brambles, decorations and cities. The file is
// read on another thread; until that is done every question is answered as for an empty world.
class LC_WorldStaticObjectManager : public engine::Object {
 public:
  using City = std::shared_ptr<Protocol::ST_WorldCityData_PB>;
  using StaticObject = std::shared_ptr<StaticObjectEntryData>;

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

  // ---- What is shown of it (LC_WorldStaticObjectManager_Objects.cpp)

  // Takes the decorations' meshes from their templates, and lets go of them.
  void InitPrefab();
  void ClearPrefab();
  // The chunks whose decorations are wanted, those of the middle one first. -1 keeps the former middle.
  void UpdateStaticObjectByChunks(const std::vector<int32_t>& kChunkIDs, int32_t iCenterChunkID);
  // Decorations give way to what stands on their tiles.
  void RefreshOnTilesChange();
  // In each frame: lets a few come and go, and draws.
  void DoUpdate();
  void Draw() const;
  void UnLoad();
  // At once. Only an old city gets an object.
  void CreateStaticObject(const StaticObject& kEntry);
  void RemoveStaticObject(const StaticObject& kEntry);
  engine::Ref<engine::SceneObject> StaticObjectsFolder();
  bool IsInView(const engine::Vector3& kPosition) const;
  // Appends the poses in the world of all that is below it, depth first.
  static void GetChildMatrix(std::vector<engine::Matrix4>& kMatrices, const engine::Transform& kParent);

 private:
  friend void Describe(engine::Class<LC_WorldStaticObjectManager>& type);

  // The parts of a decoration's template, and their poses in it.
  using ST_MapModelInfo = std::vector<std::pair<engine::MeshLook, engine::Matrix4>>;

  void _initBramblesAreaData();
  void _initBlockDecoList();
  City _findCity(uint32_t uiCityID);
  std::vector<StaticObject> _initBlockIDDecoList(int32_t iChunkID);
  void _updateDrawList(bool bHasChanged);

  WorldMapFile theWorldMapData;
  std::vector<engine::Rect> bramblesAreaSet;
  std::unordered_map<int32_t, std::string> blockID_resNameDic;  // the terrain piece of each chunk
  WorldMapFile::ObstaclesByBlock blockID_ObstacleMapDic;

  std::unordered_map<int32_t, std::vector<StaticObject>> blockIDDecoListDic;  // of chunks once in the window
  std::set<int32_t> curChunkIDHashSet;                                        // the window
  int32_t m_iCenterChunkID = -1;
  std::deque<StaticObject> tobeCreateStaticObjects, tobeDeleteStaticObjects;
  std::unordered_set<StaticObject> existStaticObjectHashSet;
  std::vector<StaticObject> mDrawDecoList;
  engine::Vector3 m_kDrawListEye;  // where the camera was when that was made
  std::unordered_map<std::string, ST_MapModelInfo> mWorldMapModelDic;
  std::unordered_map<StaticObject, engine::Ref<engine::SceneObject>> entryGODic;
  engine::Ref<engine::SceneObject> _staticObjectsFolder;

  bool m_bAsyncLoadFinish = false;
  std::optional<WorldMapFile> m_kParsed;  // the thread's, while it runs
  std::unique_ptr<engine::BackgroundThread> m_kParseThread;
};
