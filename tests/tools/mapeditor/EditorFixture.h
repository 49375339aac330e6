#pragma once

#include <gmock/gmock.h>
#include <sqlite3.h>

#include "engine/assets/BundleWriter.h"
#include "engine/assets/Content.h"
#include "engine/codecs/Text.h"
#include "engine/platform/Files.h"
#include "engine/scene/App.h"
#include "support/TemporaryFolder.h"
#include "tools/mapeditor/Commands.h"
#include "tools/mapeditor/MapEditor.h"
#include "tools/mapeditor/MapFiles.h"
#include "tools/mapeditor/SceneFile.h"

namespace MapEditorNS {

// An editor's project for a world of 2 by 2 blocks: "Hill" in the first row, "Flat" in the second.
struct EditorFixture : testing::Test {
  EditorFixture() {
    [[maybe_unused]] static const bool registered = (RegisterClasses(), true);
    files.Configure({folder / "Game/Assets", folder / "package", folder / "server.bytes",
                     folder / "other.bytes", folder / "in.jpg", folder / "out.jpg"});
    Put(files.DecoTemplateFolder() + "/Rock.json", "");
    Put(files.DecoTemplateFolder() + "/Tree.json", "");
    engine::BundleWriter("resources.bd")
        .Add("MapEditor/Slot", "template", R"({"components": [{"$class": "SlotEntity"}]})")
        .Add("MapEditor/DecoPrefab/Rock", "template",
             R"({"components": [{"$class": "DecoEntity", "Lx": 2, "Ly": 2, "IsObstacle": true}]})")
        .Add("MapEditor/DecoPrefab/Tree", "template", R"({"components": [{"$class": "DecoEntity"}]})")
        .Add("MapEditor/Terrain/Hill", "template", "{}")
        .Add("Art/Scene/World/PrefabRock", "template", "{}")
        .Add("Art/Scene/World/Prefab/Ornament/Rock", "template", "{}")
        .Save(folder / "package/resources.bd");
    Put(files.Tables(), "");
    Sql(R"(CREATE TABLE WorldMapConfig(ID, Descript, ResName, RotAngle, DecoArr);
           INSERT INTO WorldMapConfig VALUES (1, '地块1_1', 'Hill', 0, ''), (2, '地块1_2', 'Hill', 0, ''),
             (3, '地块2_1', 'Flat', 0, ''), (4, '地块2_2', 'Flat', 0, ''), (9999995, 'Corner', 'Hill', 0, ''))");
    Put(folder / "scene.json", R"({"objects": [
      {"name": "Editor",
       "components": [{"$class": "MapEditor", "WorldBorderX": 2, "WorldBorderY": 2, "sceneCamera": {"$ref": "View"},
         "MainCityBorderBorderX": 4, "MainCityBorderBorderY": 3, "GameCamera": {"$ref": "Game"},
         "SlotFolder": {"$ref": "Cells"}, "DecoFolder": {"$ref": "Decos"}, "BlockFolder": {"$ref": "Blocks"},
         "CityFolder": {"$ref": "Cities"}}],
       "children": [{"name": "Cells"}, {"name": "Decos"}, {"name": "Blocks"}, {"name": "Cities"}]},
      {"name": "View", "transform": {"LocalPosition": [5, 10, -5], "LocalAngles": [45, 0, 0]},
       "components": [{"$class": "Camera"}]},
      {"name": "Game", "components": [{"$class": "Camera"}]},
      {"transform": {"LocalPosition": [10.9, 0, 20.2]}, "components": [{"$class": "CityEntity", "CityName": "铁港",
        "CityID": 7, "CityLevel": 3, "CityAreaX": 2, "CityAreaY": 2, "ResAreaX": 8, "ResAreaY": 4, "ResDeltaX": -1}]},
      {"transform": {"LocalPosition": [16, 0, 22]}, "components": [{"$class": "CityEntity", "CityName": "B",
        "CityID": 5, "CityAreaX": 1, "CityAreaY": 1, "ResAreaX": 40, "ResAreaY": 2}]},
      {"name": "ByHand", "components": [{"$class": "DecoEditor"}], "children": [
        {"name": "Hill_Deco", "children": [{"name": "Rock #1", "transform": {"LocalPosition": [3.7, 0, 4]}},
                                           {"name": "Tree"}, {"name": "Unknown"}]}]}]})");
    Load();
  }

  void Load() {
    scene.emplace(folder / "scene.json");
    editor = MapEditor::Instance();
  }
  // As on the command line.
  void Run(std::string_view line) {
    const auto parts = engine::Split(line, ' ');
    for (std::deque<std::string> words(parts.begin(), parts.end()); !words.empty(); app.Step(0))
      Command::Take(words).run();
  }
  std::string FaultOf(std::string_view line) {
    try {
      Run(line);
    } catch (const std::exception& error) {
      return error.what();
    }
    return "none";
  }
  void Sql(const std::string& statements) {
    sqlite3* database = nullptr;
    sqlite3_open(files.Tables().c_str(), &database);
    EXPECT_EQ(sqlite3_exec(database, statements.c_str(), nullptr, nullptr, nullptr), SQLITE_OK);
    sqlite3_close(database);
  }

  static void Put(const std::string& path, std::string_view bytes) {
    engine::Files::CreateFolder(path.substr(0, path.rfind('/')));
    engine::Files::Write(path, bytes);
  }
  static engine::Transform& At(std::string_view path) {
    return engine::Scenes::FindObject(path)->GetTransform();
  }
  static Protocol::ST_TileData_PB& TileAt(const MapEditor::WorldMap& map, uint32_t x, uint32_t y) {
    for (const auto& tile : map.tileList)
      if (tile->px == x && tile->py == y) return *tile;
    throw std::runtime_error("no such tile");
  }

  TemporaryInstallation folder;
  std::vector<std::string> log;
  std::shared_ptr<void> subscription = engine::Log::Subscribe(
      engine::Log::Delivery::AtOnce, [this](const engine::Log::Entry& entry) { log.push_back(entry.text); });
  engine::Content content;
  engine::App app;
  MapFiles& files = *MapFiles::Instance();
  std::optional<SceneFile> scene;
  engine::Ref<MapEditor> editor;
};

}  // namespace MapEditorNS
