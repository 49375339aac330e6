/*
 * Writes a few rows in SQL, has the fixture load them and checks what the helper's lookups then
 * answer. The order matters: rows are loaded first and Init comes after, since the helper builds
 * its maps from the loaded tables. Equipment marks also go the other way, from the helper back
 * into the preferences.
 */
#include "config/LC_DBHelper.h"
#include "config/TableFixture.h"
#include "engine/platform/Preferences.h"

namespace {

using engine::Preferences;
using testing::ElementsAre;

// An empty table of that kind, whose columns are 0 or empty unless a row says otherwise.
template <class Table>
std::string Create() {
  std::string sql;
  for (const ConfigTable::Column& column : Table::shape.columns)
    sql += std::string(sql.empty() ? "" : ", ") + '"' + column.name + "\" DEFAULT " +
           (column.kind == ConfigTable::Kind::Text ? "''" : "0");
  return std::string("CREATE TABLE ") + Table::shape.name + "(" + sql + ");";
}

struct Lookups : TableFixture {
  // Preferences are shared by the whole process, so marks left by one test would turn up in the
  // next.
  Lookups() { Preferences::Shared().DeleteAll(); }
  LC_DBHelper helper;
};

TEST_F(Lookups, FindRowsByTwoKeysAndKeepTheFirstOfTwins) {
  Load(Create<CF_WorldEntryConfig>() + Create<CF_BuildingLevelUp>() + R"(
    INSERT INTO WorldEntryConfig(ID, EntryID, EntryLevel) VALUES (5, 100, 1), (6, 100, 2), (7, 100, 2);
    INSERT INTO BuildingLevelUp(ID, BuildingType, BuildingLevel) VALUES (1, 125, 0), (2, 125, 1), (3, 125, 1), (4, 126, 1);)");
  // Drops whatever loading logged, so the exact list below holds just what came after it.
  errors.clear();
  helper.Init();
  EXPECT_EQ(helper.GetWorldEntryLevelUpEntryCSVID(100, 2), 6);
  EXPECT_EQ(helper.GetWorldEntryLevelUpEntryCSVID(100, 3), 0);
  EXPECT_EQ(helper.GetWorldEntryLevelUpEntry(100, 3), nullptr);
  EXPECT_EQ(helper.GetCapitalCityEntryID(100), 5);
  EXPECT_EQ(helper.GetBuildingLevelUpEntry(125, 1)->ID, 2);
  EXPECT_EQ(helper.GetBuildingLevelUpEntry(126, 1)->ID, 4) << "a twin doesn't end the reading";
  // Rows 1, 2 and 3 are of type 125, but 3 repeats level 1 and is left out, so two remain.
  EXPECT_EQ(helper.GetBuildingAllLevelDataEntry(125).size(), 2u);
  EXPECT_THAT(errors,
              ElementsAre("Add Duplicate Data To Map,iKey1=100|iKey2=2|Value=7|CSV=WorldEntryConfig.csv",
                          "Add Duplicate Data To Map,iKey1=125|iKey2=1|Value=3|CSV=BuildingLevelUp.csv"));
}

TEST_F(Lookups, PutLevelsOfATechnologyTogether) {
  Load(Create<CF_TechnologyLevelUp>() + R"(
    INSERT INTO TechnologyLevelUp(ID, LabelType, FuncType) VALUES (1011, 3, 9), (1001, 3, 8), (1002, 3, 8);)");
  helper.Init();
  // 1001 and 1002 count as one technology, so three rows make two. Index 0 is 1001 although 1011
  // was inserted first, and index 2 is past the end and gives 0.
  EXPECT_EQ(helper.GetTechFuncCount(3), 2);
  EXPECT_EQ(helper.GetTechFuncCount(4), 0);
  EXPECT_EQ(helper.GetTechBaseID(3, 0), 1001);
  EXPECT_EQ(helper.GetTechBaseID(3, 1), 1011);
  EXPECT_EQ(helper.GetTechBaseID(3, 2), 0);
  EXPECT_TRUE(helper.IncludeTech(1001, 1002));
  EXPECT_FALSE(helper.IncludeTech(1001, 1011));
}

TEST_F(Lookups, SurviveABadCell) {
  // The x spoils the whole cell of row 1, not just one number; row 2 is still read.
  Load(Create<CF_Unlock>() + R"(
    INSERT INTO Unlock(ID, BaseLevel, MaxCount) VALUES (1, 1, '3 125 0 x'), (2, 2, '3 125 0 4|3 126 0 1');)");
  helper.Init();
  EXPECT_EQ(helper.GetUnlockBuildingMaxCount(1), nullptr);
  ASSERT_TRUE(helper.GetUnlockBuildingMaxCount(2));
  EXPECT_EQ(helper.GetUnlockBuildingMaxCount(2)->at(0)->W, 4);
}

TEST_F(Lookups, KeepMarkedEquipmentFromRunToRun) {
  Preferences::Shared().SetText("EquipFavorites", "5|x|0|7|");
  helper.SaveEquipFavorites();
  EXPECT_EQ(Preferences::Shared().GetText("EquipFavorites"), "5|x|0|7|") << "nothing was read yet";
  Load("");
  helper.Init();
  EXPECT_THAT(helper.GetAllEquipFavorites(), ElementsAre(5, 7));
  // 7 is marked already and isn't added twice, 9 joins at the end and 5 goes, which leaves 7|9|.
  helper.AddEquipFavorites(7);
  helper.AddEquipFavorites(9);
  helper.RemoveEquipFavorites(5);
  helper.SaveEquipFavorites();
  EXPECT_EQ(Preferences::Shared().GetText("EquipFavorites"), "7|9|");
}

}  // namespace
