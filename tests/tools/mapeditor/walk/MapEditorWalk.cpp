/*
 * Runs the built map editor as a separate process and checks its exit code, its messages, the
 * files it leaves and the pixels it draws. Each test copies a prepared project into a temporary
 * folder, and some then change scene.json as text. Run starts the program there and keeps both of
 * its streams for the checks that follow. Keep decodes a picture and also stores it outside the
 * temporary folder.
 */
#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/codecs/Text.h"
#include "engine/graphics/Picture.h"
#include "engine/platform/Files.h"
#include "protocol/WorldMapFile.h"
#include "support/BuildPaths.h"
#include "support/TemporaryFolder.h"

namespace {

namespace fs = std::filesystem;
using engine::Files;
using testing::HasSubstr;

// Runs the program as a designer does, on a copy of the sandbox's project, and keeps the pictures that it
// draws.
struct MapEditorWalk : testing::Test {
  MapEditorWalk() { Files::CreateFolder(pictures); }

  // As the build begins with it ("start"), or as it leaves it ("work").
  void CopyProject(const std::string& state) {
    fs::copy(BuildPaths::Maps() + "/" + state, folder.Path(), fs::copy_options::recursive);
  }
  // Starts the program inside the copied project, where the relative paths of the command hold,
  // and waits for its exit code. output and errors are replaced by each run.
  int Run(const std::string& words) {
    // The software driver keeps some memory to the end.
    const char* environment = words.find("--screenshot") != words.npos ? "ASAN_OPTIONS=detect_leaks=0 " : "";
    const std::string command =
        "cd \"" + folder.Path() + "\" && " + environment + "\"" + BuildPaths::MapEditorProgram() +
        "\" --data Game/Assets --package package --scene scene.json " + words + " >out 2>errors";
    const int status = std::system(command.c_str());
    output = Read("out");
    errors = Read("errors");
    return WEXITSTATUS(status);
  }
  std::string Read(const std::string& path) const { return Files::Read(folder / path); }
  void EditScene(std::string_view what, std::string_view with) const {
    const std::string scene = Read("scene.json");
    // An edit that matches nothing would let the test go on with the old scene. Every match is
    // replaced, so the text has to be specific.
    ASSERT_THAT(scene, HasSubstr(what));
    Files::Write(folder / "scene.json", engine::ReplaceAll(scene, what, with));
  }
  engine::Picture Keep(const std::string& path, const std::string& name) const {
    // Stored before it is decoded, so the picture can be looked at even when decoding or a later
    // check fails.
    Files::Write(pictures + name, Read(path));
    return engine::Picture::Decode(Read(path)).value();
  }
  // Gives the first of a pixel's four bytes, red before green before blue. In a picture 500 wide,
  // (5, 5) starts at byte (5 * 500 + 5) * 4 = 10,020. The pointer is good only while the picture
  // lives.
  static const uint8_t* Pixel(const engine::Picture& picture, int x, int y) {
    return &picture.pixels[(y * picture.width + x) * 4];
  }

  const std::string pictures = BuildPaths::Walks() + "/mapeditor/";
  const std::string blocks = "ReadWorldMapConfigLuaTable ";
  TemporaryFolder folder;
  std::string output, errors;
};

TEST_F(MapEditorWalk, WrongInputChangesNothing) {
  CopyProject("start");
  EXPECT_EQ(Run("--help"), 0);
  EXPECT_THAT(output, HasSubstr("\n  DecoEditor.recordAllDeco "));

  // Each refusal comes after readCityID, a command that can change the scene, so an unchanged file
  // shows that nothing is written until all the words have succeeded. The run has to end with 2
  // and a single line of errors.
  const auto expectRefusal = [&](const std::string& words, const char* reason) {
    const std::string scene = Read("scene.json");
    EXPECT_EQ(Run("readCityID " + words), 2) << words;
    EXPECT_THAT(errors, HasSubstr(reason));
    EXPECT_EQ(std::ranges::count(errors, '\n'), 1) << errors;
    EXPECT_TRUE(Read("scene.json") == scene) << words;
  };
  expectRefusal("dance", "no command \"dance\"");
  expectRefusal("mark 1 2 three", "mark X Y W H");
  expectRefusal("--data nowhere", "no folder");
  expectRefusal("testIsSame", "--other-map");
  expectRefusal("saveMainCitySlot CombineData", "WorldMapDecoDataPB.bytes");
  // saveMainCitySlot had its turn before CombineData failed, yet its file must not appear.
  EXPECT_FALSE(Files::FolderExists(folder / "package/MainCityMapData"));
  // A field that the class does not know is refused by its name instead of being ignored.
  EditScene("CityLevel", "CityLevvel");
  expectRefusal("", "CityLevvel");
  EditScene("]}}", "");
  expectRefusal("", "scene.json");
}

// The build has taken the whole world through the commands; here a city is then moved onto a pond.
TEST_F(MapEditorWalk, World) {
  CopyProject("work");
  EXPECT_THAT(Read("scene.json"), HasSubstr("\"CityID\": 404001"));
  // One file for each block of 66 by 66.
  EXPECT_EQ(Files::List(folder / "package/SlotData").size(), 4356u);
  const auto levels = Keep("Game/Assets/MapEditor/Mat/res.jpg", "01-levels.jpg");
  // The world is 66 * 15 = 990 tiles wide, so 495 is its middle. Yellow and red differ in their
  // green.
  EXPECT_GT(Pixel(levels, 5, 5)[1], Pixel(levels, 495, 495)[1] + 150)
      << "yellow at the edge, red in the middle";
  const auto obstacles = Keep("package/xx.jpg", "02-obstacles.jpg");
  for (int x = 300; x <= 370; x += 10)
    for (int y = 300; y <= 340; y += 10) EXPECT_GT(Pixel(obstacles, x, y)[0], 128) << "a player's home";
  // The pond has to be an obstacle already, or the move below would prove nothing.
  ASSERT_LT(Pixel(obstacles, 307, 322)[0], 128);

  // A city's tile is the whole part of its position: 307.9 and 322.1 give (307, 322), where
  // rounding would give 308.
  EditScene("307.5", "307.9");
  EditScene("290.5", "322.1");
  ASSERT_EQ(Run(blocks + "saveWorldMap DecoEditor.recordAllDeco CombineData recordAllDeco"), 0) << errors;
  // A clash is a warning on the error stream; the run still ends with 0.
  EXPECT_THAT(errors, HasSubstr("x:307 y:322  城市位置和障碍物冲突！"));
  EXPECT_THAT(errors, HasSubstr("城市id：CityEntity_Ironport"));
  EXPECT_THAT(output, HasSubstr("城市数目5"));
  const WorldMapFile world(WorldMapFile::DecodeWithTiles(
      Read("Game/Assets/GameProject/Bundle/WorldMapData/WorldMapDataPB.bytes")));
  EXPECT_EQ(world.Cities().at(0)->py, 322u);
  // Within its block the pond is at (7, 7), as 307 = 20 * 15 + 7 and 322 = 21 * 15 + 7.
  EXPECT_TRUE(world.ObstaclesOf("Terrain_Forest").At(7, 7));
}

TEST_F(MapEditorWalk, ScatteredDecorations) {
  CopyProject("start");
  ASSERT_EQ(Run(blocks + "CreateDecoByData RefreshMap --screenshot view.png"), 0) << errors;
  const auto view = Keep("view.png", "03-scattered.png");
  EXPECT_GT(Pixel(view, 50, 950)[1], Pixel(view, 50, 950)[2]) << "land, not the empty background";
  // The rest of the name varies, but there must be exactly one file.
  EXPECT_THAT(Files::List(folder / "package/SaveData"),
              testing::ElementsAre(testing::StartsWith("SaveDeco_")));
}

TEST_F(MapEditorWalk, MainCity) {
  CopyProject("start");
  ASSERT_EQ(Run("createMainCitySlot mark 80 80 4 4 obstacle saveMainCitySlot"), 0) << errors;
  EXPECT_EQ(Files::List(folder / "package/MainCityMapData").size(), 2u) << "the file and its backup";

  // Cells are 2 units wide, so the cells 80 to 83 span 160 to 168 and their middle is 164.
  EditScene("305,", "164,");  // the camera, to the marked cells
  EditScene("297\n", "164\n");
  ASSERT_EQ(Run("loadMainCitySlot --screenshot view.png"), 0) << errors;
  const auto view = Keep("view.png", "04-marked.png");
  // The middle of the view is on the marked cells, and x 610 is just beside them.
  EXPECT_LT(Pixel(view, 500, 500)[1], 100);
  EXPECT_GT(Pixel(view, 610, 500)[1], 150);
}

}  // namespace
