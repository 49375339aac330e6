#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/scene/Scene.h"
#include "protocol/GamePBSerializer.h"
#include "protocol/Map.h"
#include "tools/mapeditor/MyQuadTree.h"

namespace engine {
class Camera;
class Lua;
}  // namespace engine

// The developers' tool that writes the world's map files and the main city's obstacle file; the game never
// starts it (docs/map-editor.md). A command that can't go on throws.
namespace MapEditorNS {

class BlockEntity;
class CityEntity;
class DecoEntity;
class SlotEntity;
struct WorldData;

// The root of the editing scene, and most of the commands.
class MapEditor : public engine::Behaviour {
 public:
  using WorldMap = Protocol::ST_WorldMapData_PB;
  using Tile = std::pair<int, int>;
  using Folder = engine::Ref<engine::SceneObject>;

  // Tiles along the game's world. What is sized by this doesn't follow WorldBorderX and WorldBorderY.
  static constexpr int fullWorldSide = 990;

  static engine::Ref<MapEditor> Instance() { return engine::Single<MapEditor>(); }

  // ---- the view (MapEditor.cpp)

  engine::Camera* SceneCamera() const { return sceneCamera; }
  // Loads the models of the blocks and decorations near the middle of the view, and unloads the far ones.
  void RefreshMap();
  // Over the middle of the view, unless a place is given.
  void ResetGameCamera(std::optional<engine::Vector3> tarPos);
  void clearShadow();
  void ClearBlock();

  static engine::Vector3 LogicPosToWorldPos(float posX, float posY, float logicHeight) {
    return {posX, logicHeight, posY};
  }
  static engine::Vector2 WorldPosToLogicPos(const engine::Vector3& worldPos) {
    return {worldPos.x, worldPos.z};
  }
  static int TileOf(float coordinate);
  // Both bounds are included; y varies fastest.
  static void ForeachPos(int minX, int minY, int maxX, int maxY,
                         const std::function<void(int, int)>& callback);
  // Whether the second point lies in the square of that side around the first.
  static bool isRectIn(float px1, float py1, float px2, float py2, float dis);
  static void DestroyRecursivelyImmediate(engine::Transform* tarTran) {
    engine::DestroyNow(tarTran->Owner());
  }
  // Nothing happens without a folder, or when the entity's object is in it already.
  static void MoveInto(engine::SceneObject* folder, engine::Component& entity);

  template <class T>
  static std::string SerializeProtocol(const T& kPB) {
    try {
      return GamePBSerializer::Encode(kPB);
    } catch (const engine::WireError& error) {
      FailCoding("Can't Encode PB ", Protocol::serializerKey<T>, error);
    }
  }
  template <class T>
  static std::shared_ptr<T> DeserializeProtocol(std::string_view kbyte) {
    try {
      return Decode(kbyte, std::type_identity<T>());
    } catch (const engine::WireError& error) {
      FailCoding("Can't Decode PB ", Protocol::serializerKey<T>, error);
    }
  }
  static std::shared_ptr<WorldMap> ReadWorldMap(const std::string& path);

  // ---- blocks and city ids from the game's tables (MapEditor_Inputs.cpp)

  void ReadMapTxt();
  void ReadWorldMapConfigLuaTable();
  void readCityID();
  // Runs a file that returns {data = {[id] = {field = value}}}, and hands over each field. Tables among the
  // values stay good as long as the returned state.
  using FieldCallback = std::function<void(int id, const std::string& field, const engine::Value& value)>;
  static std::unique_ptr<engine::Lua> ReadLuaTable(const std::string& luaFilePath,
                                                   const FieldCallback& callback);
  static std::string getGBKString(std::string_view byteArr);
  // What GBK lacks becomes "?".
  static std::string gbk_utf8(std::string_view text);

  // ---- the tiles of each block, kept in its slot file (MapEditor_Slots.cpp)

  // A block without a file gets one, with free tiles of level 1.
  std::shared_ptr<WorldMap> readBlockSlotData(const BlockEntity& block) const;
  static void writeBlockSlotData(const BlockEntity& block, const WorldMap& mapDataPB);
  // From the slot objects to the file, and back. Nothing happens for a block without a child "Slots".
  void SaveSlotByBlock(const BlockEntity& block) const;
  void refreshSlotByBlock(const BlockEntity& block) const;
  void SaveAndRemoveSlotByBlock(const BlockEntity& block) const;
  void SaveAllSlot() const;
  const WorldMap& TheWorldMapData();

  engine::Vector2 slotIndex2DecoPos(int slot) const;
  int decoPos2SlotIndex(engine::Vector2 decoPos) const;
  // Begins one tile beyond the position on both axes.
  std::vector<int> decPosBorder2SlotIndexArr(engine::Vector2 decoPos, engine::Vector2 decoBorder) const;

  // ---- resource levels (MapEditor_ResourceLevels.cpp)

  void RefreshCityResourceLevel();
  // Of a tile in the resource areas of cities with these levels.
  int GetResLevelOverlying(std::vector<int> overlyingList) const;
  void readResMap();
  void saveResMap(const std::vector<std::shared_ptr<Protocol::ST_TileData_PB>>& tileData) const;
  void TestServerResMap() const;
  void replaceResMapData();
  void saveResMapFromMapData();
  void TestCreateMat() const;
  // Level n has colour n - 1.
  const std::vector<engine::Color>& getColorLevels();
  // Of the nearest colour; the first of equally near ones.
  static int checkColorLevelIndex(const std::vector<engine::Color>& colorLevels,
                                  const engine::Color& tarColor);
  static float getColorDelta(const engine::Color& c1, const engine::Color& c2);

  // ---- the world map data file (MapEditor_WorldMap.cpp)

  // Writes the city part: the cities, and the tiles with their levels and owners.
  void saveWorldMap();
  // Merges the city part and the decoration part into the client's and the server's copy.
  void CombineData() const;
  static void SaveCityData(const WorldMap& worldMapCityData);
  static void SaveDecoData(const WorldMap& worldMapDecoData);
  static void SaveWorldMapPBClientServer(const WorldMap& worldMapData);
  std::set<Tile> GetCityObstacleList() const;
  void RefreshBelongCityArr() const;
  // The name of its object; empty for an unknown id.
  std::string GetCityName(int cityId) const;
  // Moves the cities to where the client's copy has them, and destroys those that it lacks.
  void GetCityData();
  // Both only report.
  static void recordAllDeco();
  static void testIsSame();

  // ---- the main city's grid (MapEditor_MainCity.cpp)

  enum class Mark { Obstacle, Unreachable, Free };

  void createMainCitySlot();
  void clearMainCitySlot();
  void refreshMainCitySlot();
  // Free takes both marks away.
  void MarkMainCitySlots(int x, int y, int width, int height, Mark mark);
  void saveMainCitySlot() const;
  void loadMainCitySlot();

  // ---- decorations scattered at random (MapEditor_Decorations.cpp)

  struct testD : QuadTreeLib::IHasRect {
    explicit testD(const engine::Rect& border) : Border(border) {}
    testD(int x, int y, int width, int height) : Border{float(x), float(y), float(width), float(height)} {}
    engine::Rect Rectangle() const override { return Border; }
    engine::Rect Border;
  };

  // By each block's recipe; writes a record of them.
  void CreateDecoByData();
  // The same without random scales and rotations, and without the record.
  engine::Task coroCreateDecoByData();
  DecoEntity& addNewDeco(int tarX, int tarY, const std::string& decoName);
  void ClearDecoFolder();
  void RecordDecoBorder();
  static void testQuadTree();

  bool DoCreateSlot = true;  // a block that is unloaded saves and drops its slot objects
  Folder SlotFolder, DecoFolder, BlockFolder, CityFolder;
  float LoadTerrainDistance = 100;           // the side of the square in which models are loaded
  float UnloadTerrainDelta = 50;             // how much larger the one is in which they stay
  int BlockBorderL = 15;                     // tiles along a block
  int WorldBorderX = 66, WorldBorderY = 66;  // blocks along the world
  int MinResourceLevel = 1, MaxResourceLevel = 6;
  std::vector<int> ResourceArea = std::vector<int>(6);  // how far from the world's edge each level reaches
  engine::Ref<engine::Camera> sceneCamera, GameCamera;
  // A tile's level by the lowest and the second lowest level of the cities that cover it, 0 for none.
  std::vector<std::vector<int>> ResLevelOverlyingMatrix = std::vector(6, std::vector<int>(6));
  std::map<std::string, engine::Vector2> DecoPrefabBorderDic;  // the templates' footprints
  engine::TaskHandle createDecoCoro;
  int MainCityBorderBorderX = 75, MainCityBorderBorderY = 75;

 private:
  // Throws when the sizes can't be worked with.
  void OnStarted() override;

  [[noreturn]] static void FailCoding(std::string_view what, int typeKey, const std::exception& error);
  static std::shared_ptr<WorldMap> Decode(std::string_view bytes, std::type_identity<WorldMap>);
  template <class T>
  static std::shared_ptr<T> Decode(std::string_view bytes, std::type_identity<T>) {
    return GamePBSerializer::Decode<T>(bytes);
  }

  // Throws when the scene doesn't set it.
  static engine::SceneObject& Required(const Folder& folder, std::string_view name);
  static void DestroyChildren(const engine::SceneObject& folder);
  std::vector<engine::Ref<BlockEntity>> Blocks() const;
  std::vector<engine::Ref<CityEntity>> Cities() const;
  std::vector<SlotEntity*> MainCitySlots() const;
  int WorldWidth() const { return BlockBorderL * WorldBorderX; }
  int WorldHeight() const { return BlockBorderL * WorldBorderY; }
  engine::Vector2 ViewPoint() const;

  // Calls back for the tiles of a rectangle that lie in the world.
  void ForeachTile(int64_t x, int64_t y, int64_t width, int64_t height,
                   const std::function<void(int, int)>& callback) const;
  void ForeachResourceTile(const CityEntity& city, const std::function<void(int, int)>& callback) const;
  // Column and row.
  Tile BlockOf(Tile tile) const { return {tile.first / BlockBorderL + 1, tile.second / BlockBorderL + 1}; }
  static Tile PosOf(const BlockEntity& block);

  void ReplaceBlocks(std::vector<WorldData> rows);
  WorldMap NewSlotData() const;
  WorldMap NewWorldMap() const;
  void ApplyEdgeRings(WorldMap& map) const;
  void ReportConflict(const Protocol::ST_TileData_PB& tile, const WorldMap& cityPart) const;
  SlotEntity& AddMainCitySlot(const engine::SceneObject& slotTemplate, int x, int y);
  engine::Vector2 FootprintOf(const std::string& decoName) const;
  std::vector<DecoEntity*> ScatterDecorations(bool variesLooks);

  std::vector<engine::Color> _colorLevels;
  std::shared_ptr<WorldMap> theWorldMapData;
};
void Describe(engine::Class<MapEditor>& type);

// Only marks an object of the editing scene.
class SelectParent : public engine::Behaviour {};
void Describe(engine::Class<SelectParent>& type);

}  // namespace MapEditorNS
