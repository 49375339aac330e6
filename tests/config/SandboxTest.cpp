// The sandbox's rows hold together: whatever they name is there.

#include <set>

#include "config/LC_DBHelper.h"
#include "config/TableFixture.h"
#include "config/cells/Building.h"
#include "config/cells/Map.h"
#include "config/cells/Tutorial.h"
#include "support/BuildPaths.h"
#include "util/UT_Helper.h"
#include "util/UT_Math.h"

namespace {

// Runs on a copy of the sandbox's own database, so these tests check the data itself: an ID that
// one table names has to be a row of another.
class SandboxTables : public TableFixture {
 protected:
  SandboxTables() {
    // The base constructor has just made this folder anew, so there is no older file to collide
    // with. The copy has to come before Load, which reads it.
    std::filesystem::copy_file(BuildPaths::Tables(), shipped);
    Load();
  }
  // Bound before the constructor's body runs, to the manager that the base class created. Loading
  // again works on that same manager, so the reference stays good for the whole test.
  const LC_DBManager& tables = *LC_DBManager::Instance();

  // Every typed quadruple of a cell: cash, items, buildings and units.
  void CheckQuadruples(std::string_view cell, const std::string& where) const {
    // An empty cell asks for nothing.
    if (cell.empty()) return;
    for (const auto& each : UT_Helper::ParseVectorInt4List(cell)) {
      const int32_t id = each->Y;
      // X picks the table and Y is the ID in it; Z and W aren't checked. Cash is kept among the
      // items under 5180000 plus its number, so 1 is item 5180001, but 100 is item 5180006. An X
      // outside 1 to 4 fails.
      const bool known = each->X == 1 ? tables.m_kCSVItemList->ContainsID(id == 100 ? 5180006 : 5180000 + id)
                         : each->X == 2 ? tables.m_kCSVItemList->ContainsID(id)
                         : each->X == 3 ? tables.m_kCSVBuildingConfig->ContainsID(id)
                         : each->X == 4 ? tables.m_kCSVUnitConfig->ContainsID(id)
                                        : false;
      EXPECT_TRUE(known) << where << ": " << cell;
    }
  }
  static void CheckText(int32_t id, const std::string& where) {
    // GetString gives an empty text for an ID without a row, so a row whose text is empty fails
    // just the same.
    EXPECT_NE(LC_DBHelper::GetString(id), "") << where << " has no text " << id;
  }
};

TEST_F(SandboxTables, LoadInEveryLanguageWithoutAnError) {
  EXPECT_TRUE(tables.m_bInit);
  for (const int32_t language : {1, 3, 9}) {
    LC_DBManager::m_iLanguageId = language;
    // Setting the number loads nothing; Init reads the tables of the new language. The loop over
    // the buildings starts after it, so that it walks the rows as they are then.
    LC_DBManager::Instance()->Init(false);
    for (const auto& building : tables.m_kCSVBuildingConfig->m_kDataEntryTable) {
      CheckText(building.Name, "building " + std::to_string(building.ID));
      CheckText(UT_Math::ParseInt(building.Descript), "building " + std::to_string(building.ID));
    }
  }
  // Language 1 was loaded in the first round, so the number is enough to go back to it.
  LC_DBManager::m_iLanguageId = 1;
  EXPECT_EQ(LC_DBHelper::GetString(20000004), "主基地");
  EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(SandboxTables, HoldEveryLevelOfABuilding) {
  std::set<std::pair<int32_t, int32_t>> levels;
  for (const auto& level : tables.m_kCSVBuildingLevelUp->m_kDataEntryTable) {
    const std::string where = "building " + std::to_string(level.ID);
    // emplace reports false when the pair is there already, which catches a level that was entered
    // twice.
    EXPECT_TRUE(levels.emplace(level.BuildingType, level.BuildingLevel).second) << where;
    CheckQuadruples(level.AssetsRequire, where);
    CheckQuadruples(level.LevelUpCondition, where);
    EXPECT_NE(cells::ModelScale(&level), engine::Vector3()) << where;
  }
  for (const auto& building : tables.m_kCSVBuildingConfig->m_kDataEntryTable) {
    // Levels count from 0 and MaxLevel is one of them, so a MaxLevel of 3 needs four rows.
    for (int32_t level = 0; level <= building.MaxLevel; ++level)
      EXPECT_TRUE(levels.contains({building.ID, level})) << building.ID << " level " << level;
    EXPECT_GT(cells::EffectScale(building.SpecialEffectsName, "BuildingFX"), 0);
    EXPECT_TRUE(tables.m_kCSSoundConfig->ContainsID(building.ClickSoundFree));
  }
  EXPECT_FALSE(cells::WallModel(tables.m_kCSVBuildingLevelUp->GetEntryPtr(1080005), 4).empty());
  for (const auto& unlock : tables.m_kCSVUnLock->m_kDataEntryTable)
    CheckQuadruples(unlock.MaxCount, "Unlock");
}

TEST_F(SandboxTables, NameOnlyUnitsHeroesAndItemsThatExist) {
  for (const auto& unit : tables.m_kCSVUnitConfig->m_kDataEntryTable) {
    const std::string where = "unit " + std::to_string(unit.ID);
    CheckText(unit.Name, where);
    CheckQuadruples(unit.AssetsRequire, where);
    CheckQuadruples(unit.ProduceCondition, where);
  }
  // Items and heroes keep the ID of their name as text, units as a number; hence the parsing.
  for (const auto& item : tables.m_kCSVItemList->m_kDataEntryTable)
    CheckText(UT_Math::ParseInt(item.ItemName), "item " + std::to_string(item.ID));
  for (const auto& hero : tables.m_kCSVHeroList->m_kDataEntryTable) {
    const std::string where = "hero " + std::to_string(hero.ID);
    CheckText(UT_Math::ParseInt(hero.HeroName), where);
    CheckQuadruples(hero.SyntheticQuantity, where);
    // The cell is read as a single skill ID. The loop over the skills below follows it one step
    // further, to the effects.
    EXPECT_TRUE(tables.m_kCSVHeroNewSkills->ContainsID(UT_Math::ParseInt(hero.HeroBaseSkillList))) << where;
    EXPECT_TRUE(UT_Helper::ParseKeyValue(hero.LightConfig_H, '|').Has("color")) << where;
  }
  for (const auto& rank : tables.m_kCSVHeroRank->m_kDataEntryTable)
    CheckQuadruples(rank.RankEquip, "HeroRank");
  for (const auto& star : tables.m_kCSVHeroStar->m_kDataEntryTable)
    CheckQuadruples(star.StarMaterial, "HeroStar");
  for (const auto& skill : tables.m_kCSVHeroNewSkills->m_kDataEntryTable)
    EXPECT_TRUE(tables.m_kCSVHeroSkillEffects->ContainsID(skill.SkillEffects)) << skill.ID;
}

TEST_F(SandboxTables, NameOnlyStagesTasksAndTextsThatExist) {
  // EntryID holds quadruples here and not a single ID.
  for (const auto& monster : tables.m_kCSVWorldMonsterConfig->m_kDataEntryTable)
    CheckQuadruples(monster.EntryID, "monster " + std::to_string(monster.ID));
  for (const auto& stage : tables.m_kCSVMapListConfig->m_kDataEntryTable) {
    CheckText(stage.Name, "stage");
    EXPECT_TRUE(tables.m_kCSVWorldMonsterConfig->ContainsID(stage.MonsterID)) << stage.ID;
    EXPECT_TRUE(tables.m_kCSVSceneList->ContainsID(stage.SceneID)) << stage.ID;
  }
  EXPECT_GT(cells::CityCameraBounds().value().highX, cells::CityCameraBounds()->lowX);
  // TapableEvents gives IDs of this same table, so an event can't lead to a missing row.
  for (const auto& event : tables.m_kCSVInitialization->m_kDataEntryTable)
    for (const int32_t next : cells::TapableEvents(&event))
      EXPECT_TRUE(tables.m_kCSVInitialization->ContainsID(next)) << next;
  for (const auto& entry : tables.m_kCSVWorldEntryConfig->m_kDataEntryTable)
    CheckText(entry.Name, "world entry");
  for (const auto& tip : tables.m_kCSVLoadingTips->m_kDataEntryTable) CheckText(tip.LanguageID, "tip");
  // Five is the last quality; 0 and 6 give no value at all.
  for (int quality = 1; quality <= 5; ++quality) EXPECT_NE(LC_DBHelper::GetQualityString(quality).Text(), "");
  for (const int32_t chapter : {1, 2, 3})
    for (const int32_t task : cells::ChapterTasks(chapter))
      EXPECT_GT(cells::TaskGoal(tables.m_kCSVBeginnerMissionTutorialTask->GetEntryPtr(task)), 0) << task;
  for (const auto& technology : tables.m_kCSVTechnologyLeveluUp->m_kDataEntryTable) {
    CheckQuadruples(technology.AssetsRequire, "technology");
    CheckQuadruples(technology.LevelUpCondition, "technology");
  }
}

}  // namespace
