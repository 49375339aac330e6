/*
 * Pins down how the packed texts in table cells are read. Most functions take one row and split a
 * text into parts, while some look up whole tables that Load has filled from SQL. Missing rows,
 * short lists and odd entries lead to a fixed fallback for each function and not to an error, and
 * callers can pass a null row straight on.
 */
#include "config/TableFixture.h"
#include "config/cells/Building.h"
#include "config/cells/Hero.h"
#include "config/cells/Map.h"
#include "config/cells/Player.h"
#include "config/cells/Settings.h"
#include "config/cells/Tutorial.h"

namespace {

using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(BuildingCells, GiveScalesModelsAndValues) {
  CF_BuildingConfig::DataEntry building;
  // Entries are split at semicolons, and of several values only the first counts: 2|9 gives 2. A
  // missing name gives nullopt, which a caller can tell from a scale of zero.
  building.SpecialEffectsName = "FangZhiFX=2|9;BuildingFX=1.5";
  EXPECT_EQ(cells::EffectScale(building.SpecialEffectsName, "FangZhiFX"), 2);
  EXPECT_EQ(cells::EffectScale(building.SpecialEffectsName, "BuildingFX"), 1.5f);
  EXPECT_EQ(cells::EffectScale(building.SpecialEffectsName, "MoveEffect"), std::nullopt);

  CF_BuildingLevelUp::DataEntry level;
  level.ModelScale = "1.5 1 2";
  EXPECT_EQ(cells::ModelScale(&level), Vector3(1.5f, 1, 2));
  // Two numbers are too few, and the result is the default vector, not one that is half filled.
  level.ModelScale = "1.5 1";
  EXPECT_EQ(cells::ModelScale(&level), Vector3());

  level.ModelResource = "A|B|C|D";
  EXPECT_EQ(cells::WallModel(&level, 3), "C");
  // Parts are counted from 1, so 0 and 5 both lie outside the four.
  EXPECT_EQ(cells::WallModel(&level, 0), "");
  EXPECT_EQ(cells::WallModel(&level, 5), "");
  level.ModelResource = "A|B|C";
  EXPECT_EQ(cells::WallModel(&level, 3), "") << "a wall has four parts";

  // Entries without exactly one equals sign are passed over, and the first Durable wins over the
  // second.
  level.Function = "bad;Durable=400000;Durable=1;x=1=2";
  EXPECT_EQ(cells::WallDurability(&level), 400000);
  level.Function = "dir=1 2 4;buff=0.25";
  EXPECT_THAT(cells::TowerDirections(&level), ElementsAre(1, 2, 4));
  EXPECT_EQ(cells::TowerBonus(&level), 0.25f);
  // Only what stands before the dollar sign is read, and the second of its three numbers is the
  // result. With just two numbers, as in the next text, it is 0.
  level.Function = "100 3 25$rest of it";
  EXPECT_EQ(cells::ProducedCash(&level), 3);
  level.Function = "100 3$1 2";
  EXPECT_EQ(cells::ProducedCash(&level), 0);

  CF_Unlock::DataEntry unlock;
  // The second number is the building type and the fourth its limit. A type that isn't listed may
  // still be built once.
  unlock.MaxCount = "3 1020000 0 4|3 1030000 0 2";
  EXPECT_EQ(cells::MostBuildings(&unlock, 1030000), 2);
  EXPECT_EQ(cells::MostBuildings(&unlock, 1040000), 1);

  EXPECT_EQ(cells::TitleIcon("UI3Atlas|skin").atlas, "UI3Atlas");
  EXPECT_EQ(cells::TitleIcon("UI3Atlas|skin").name, "skin");
  CF_MainCitySkin::DataEntry skin;
  // The list begins with part 2, so part 3 is its second entry and part 4 is past its end.
  skin.CityPillarModel = "P2|P3";
  EXPECT_EQ(cells::PillarModel(&skin, 3), "P3");
  EXPECT_EQ(cells::PillarModel(&skin, 4), "");
}

TEST(HeroCells, GiveCosts) {
  CF_HeroList::DataEntry hero;
  hero.SyntheticQuantity = "2 5200001 0 50";
  EXPECT_EQ(cells::RecruitCost(&hero).item, 5200001);
  EXPECT_EQ(cells::RecruitCost(&hero).count, 50);
}

TEST(EquipmentCells, CountOnlyWhatMakingCosts) {
  CF_Equipment::DataEntry equipment;
  EXPECT_THAT(cells::ComposeCost(&equipment), IsEmpty());
  // Just the two entries after Compose count; the Gold entry before them is left out.
  equipment.ComposeParam = "Gold=1 1 0 5;Compose=16 3001 0 2|1 3 0 100";
  const auto cost = cells::ComposeCost(&equipment);
  ASSERT_EQ(cost.size(), 2u);
  EXPECT_EQ(cost[0].id, 3001);
  // The worth comes from the last number of the first entry, 3, and not from the 9 in the second.
  equipment.Convertion = "16 3001 0 3|1 1 0 9";
  EXPECT_EQ(cells::MaterialWorth(&equipment), 3);
}

class CellsOfTables : public TableFixture {};

TEST_F(CellsOfTables, FollowTheRows) {
  // Columns are read by position, so the ones that don't matter here can have any name, but they
  // must be there in the right number.
  Load(R"(CREATE TABLE GameConfig(ID, EnumName, ValueInt, ValueString, _kDesc, Param1);
    INSERT INTO GameConfig VALUES (300, 'CollectTime', 0, '1 600|2 900|1 700', '', 0);
    CREATE TABLE FilterWords(ID, filter);
    INSERT INTO FilterWords VALUES (1, 'a,,b,'), (2, 'c');
    CREATE TABLE CommanderLevelUp(ID, CommanderLevel, NeedEXP, a, b, c, d, e, f, g, h, i, j);
    INSERT INTO CommanderLevelUp VALUES (1, 1, 100, 1, 1, 1, 1, '', '', '', 1, 1, 1),
      (2, 2, 300, 1, 1, 1, 1, '', '', '', 1, 1, 1), (3, 3, 600, 1, 1, 1, 1, '', '', '', 1, 1, 1);
    CREATE TABLE BeginnerMissionTutorialSection AS SELECT 101 ID, '' a, 1 b, '' c, '' d, '' e, '' f, 1 g, '' h, 1 i,
      '' j, '' k, '' l, '' m;
    CREATE TABLE BeginnerMissionTutorialChapter(ID, TaskList, a, b, c, d, ChapterLimit, e);
    INSERT INTO BeginnerMissionTutorialChapter VALUES (1, '7|8', '', '', '', '', 5, 2);)");

  // Key 1 occurs twice, and here the later value wins: 700, not 600.
  EXPECT_EQ(*cells::CollectTimes().Find(1), 700);
  EXPECT_EQ(*cells::CollectTimes().Find(2), 900);
  // Only the first row is used, so c is missing, and the empty words between commas are dropped.
  EXPECT_THAT(cells::FilterWords(), ElementsAre("a", "b"));
  // NeedEXP is where a level ends: 100 points finish level 1 and give level 2, which lasts through
  // 299. Past the last row the level stays at 3.
  for (const auto& [experience, level] :
       {std::pair(0, 1), std::pair(100, 2), std::pair(299, 2), std::pair(600, 3), std::pair(9999, 3)})
    EXPECT_EQ(cells::CommanderLevel(experience, 0), level) << experience;

  CF_BeginnerMissionTutorial::DataEntry tour;
  // Spaces around the list don't matter, 999 has no row and is skipped, and the repeated 101 is
  // kept, which makes two.
  tour.SectionList = " 101|999|101 ";
  EXPECT_EQ(cells::Sections(&tour).size(), 2u);
  EXPECT_THAT(cells::ChapterTasks(1), ElementsAre(7, 8));
  EXPECT_EQ(cells::ChapterLevel(1), 5);
  EXPECT_EQ(cells::ChapterLevel(2), 99);
  CF_BeginnerMissionTutorialTask::DataEntry task;
  task.TaskType = 1;
  // With 0 and 3 in the last two places the goal is 3; with 5 and 3, as below, it is 5.
  task.TaskObject = "1 1010000 0 3";
  EXPECT_EQ(cells::TaskGoal(&task), 3);
  task.TaskObject = "1 1010000 5 3";
  EXPECT_EQ(cells::TaskGoal(&task), 5);
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(CellsOfTables, OfAnEmptyDatabaseAreNothing) {
  // None of the tables asked for below exists, so each value is the function's fallback. Not all
  // are zero: a mine has one place, an unlisted building may be built once, and an unknown chapter
  // asks for level 99, while chapter 0 asks for 1.
  Load("CREATE TABLE Other(ID);");
  const auto& manager = *LC_DBManager::Instance();
  EXPECT_TRUE(cells::CollectTimes().Empty());
  EXPECT_THAT(cells::FilterWords(), IsEmpty());
  // The second argument is what comes back when there are no levels to search.
  EXPECT_EQ(cells::CommanderLevel(100, 4), 4);
  EXPECT_FALSE(cells::MayShowAllies(0));
  EXPECT_FALSE(cells::HandlesApplications(0));
  EXPECT_EQ(cells::ChapterOf(manager.m_kCSVMapListConfig->GetEntryPtr(1)).index, 0);
  EXPECT_EQ(cells::ChapterLevel(0), 1);
  EXPECT_EQ(cells::ChapterLevel(1), 99);
  EXPECT_THAT(cells::ChapterTasks(1), IsEmpty());
  EXPECT_EQ(cells::TaskGoal(nullptr), 0);
  EXPECT_EQ(cells::MostBuildings(manager.m_kCSVUnLock->GetEntryPtr(1), 1010000), 1);
  EXPECT_EQ(cells::EffectScale("", "MoveEffect"), std::nullopt);
  EXPECT_EQ(cells::ModelScale(nullptr), Vector3());
  EXPECT_EQ(cells::WallModel(nullptr, 1), "");
  EXPECT_EQ(cells::WallDurability(nullptr), 0);
  EXPECT_THAT(cells::TowerDirections(nullptr), IsEmpty());
  EXPECT_EQ(cells::TowerBonus(nullptr), 0);
  EXPECT_EQ(cells::ProducedCash(nullptr), 0);
  EXPECT_EQ(cells::RecruitCost(nullptr).count, 0);
  EXPECT_THAT(cells::ComposeCost(nullptr), IsEmpty());
  EXPECT_EQ(cells::MaterialWorth(nullptr), 0);
  EXPECT_EQ(cells::EventArea(nullptr), RectInt());
  EXPECT_THAT(cells::TapableEvents(nullptr), IsEmpty());
  EXPECT_FALSE(cells::CityCameraBounds());
  EXPECT_EQ(cells::MineOf(nullptr).places, 1);
}

TEST(MapCells, GiveAreasAndMines) {
  CF_Initialization::DataEntry event;
  event.POINT = "40 50 10 8";
  event.Tapable = "3000002,3000003";
  EXPECT_EQ(cells::EventArea(&event), (RectInt{40, 50, 10, 8}));
  EXPECT_THAT(cells::TapableEvents(&event), ElementsAre(3000002, 3000003));

  CF_WorldEntryConfig::DataEntry mine;
  // Stars are capped at 3, and a text that is no number gives 0. Without playernum there is one
  // place.
  mine.EntryConfig = "star=5;playernum=2";
  EXPECT_EQ(cells::MineOf(&mine).stars, 3);
  EXPECT_EQ(cells::MineOf(&mine).places, 2);
  mine.EntryConfig = "star=x";
  EXPECT_EQ(cells::MineOf(&mine).stars, 0);
  EXPECT_EQ(cells::MineOf(&mine).places, 1);
}

TEST(StageCells, GiveChaptersAndBoxes) {
  CF_MapList::DataEntry stage;
  // The hundreds of the scene are the difficulty and the rest counts from 0: 119 is difficulty 1
  // and chapter 19 + 1 = 20.
  for (const auto& [scene, index, difficulty] :
       {std::tuple(100, 1, 1), std::tuple(119, 20, 1), std::tuple(200, 1, 2)}) {
    stage.SceneID = scene;
    EXPECT_EQ(cells::ChapterOf(&stage).index, index);
    EXPECT_EQ(cells::ChapterOf(&stage).difficulty, difficulty);
  }
  // The first number of each entry is the threshold.
  EXPECT_THAT(cells::BoxThresholds("6 2 1 0 5|12 2 2 0 5"), ElementsAre(6, 12));
}

}  // namespace
