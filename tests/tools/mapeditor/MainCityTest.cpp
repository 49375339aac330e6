/*
 * Drives the editor's main-city commands and checks that marks survive a save and a load, that bad
 * files leave the cells alone, and that saves keep dated backups. The tests mark cells by command.
 * Save then writes them and decodes the city file, so its grid shows what was stored, not what the
 * editor holds.
 */
#include "engine/core/Clock.h"
#include "protocol/CityGrid.h"
#include "tools/mapeditor/EditorFixture.h"

namespace MapEditorNS {
namespace {

using testing::HasSubstr;

struct MainCityTest : EditorFixture {
  // A simulated time would otherwise reach later tests in the same process.
  ~MainCityTest() override { engine::WallClock::Simulate(std::nullopt); }

  CityGrid Save() {
    Run("saveMainCitySlot");
    return CityGrid(*GamePBSerializer::Decode<Protocol::ST_MapData_PB>(files.Read(files.MainCityFile())));
  }
};

TEST_F(MainCityTest, MarksSurviveTheFile) {
  // Later marks win: (1, 0) is blocked first and then freed.
  Run("createMainCitySlot mark 0 0 3 1 obstacle mark 2 0 9 2 unreachable mark 1 0 1 1 free");
  const CityGrid grid = Save();
  EXPECT_EQ(grid.At(0, 0), CityGrid::Blocked);
  EXPECT_EQ(grid.At(1, 0), CityGrid::Free);
  EXPECT_EQ(grid.At(3, 1), CityGrid::Unreachable);

  const std::string saved = files.Read(files.MainCityFile());
  // The size must come from the file, or this wrong width would change the cells and the bytes.
  editor->MainCityBorderBorderX = 9;
  Run("mark 0 0 4 3 free loadMainCitySlot saveMainCitySlot");
  EXPECT_EQ(files.Read(files.MainCityFile()), saved);
  ASSERT_EQ(At("Cells").ChildCount(), 12);
  EXPECT_EQ(At("Cells").ChildAt(11)->Position(), engine::Vector3(7, 10, 5));
}

TEST_F(MainCityTest, AFailedLoadKeepsTheCells) {
  Run("createMainCitySlot mark 1 1 1 1 obstacle");
  EXPECT_EQ(FaultOf("loadMainCitySlot"), "未找到:" + files.MainCityFile());
  Put(files.MainCityFile(), "\x1A\x7F");
  EXPECT_THAT(FaultOf("loadMainCitySlot"), HasSubstr("Can't Decode PB"));
  Put(files.MainCityFile(), "\x08\xFF\xFF\x7F\x10\x01");
  EXPECT_THAT(FaultOf("loadMainCitySlot"), HasSubstr("can't have"));
  EXPECT_EQ(Save().At(1, 1), CityGrid::Blocked);
}

TEST_F(MainCityTest, BackupsTwelveHoursApartBothStay) {
  // Integer division cuts the time down to midnight UTC. Taking the offset away below makes the
  // names show 02 and 14 in any time zone.
  constexpr int64_t hour = 3'600'000, morning = 1'780'000'000'000 / (24 * hour) * (24 * hour);
  const int64_t offset = engine::WallClock::OffsetSeconds(morning / 1000) * int64_t{1000};
  // On a 12-hour clock both would be 02 and share one name.
  for (const int hours : {2, 14}) {
    engine::WallClock::Simulate(morning - offset + hours * hour);
    Save();
  }
  files.Commit();
  EXPECT_THAT(engine::Files::List(folder / "package/MainCityMapData"),
              testing::ElementsAre("MainCityMapDataPB.bin", "MainCityMapDataPB_2026-05-28-02-00-00.bin",
                                   "MainCityMapDataPB_2026-05-28-14-00-00.bin"));
}

}  // namespace
}  // namespace MapEditorNS
