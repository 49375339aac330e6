/*
 * Checks how a battle report becomes the data a replay works from: the start, one record per
 * round, the casts with their effects, and the caps on what is spawned. Most tests build a report,
 * change a detail of it and load it through UpdateAssetData, then read the battle data and the
 * settings derived from it. Loading is all or nothing: a refused report must leave data, settings
 * and speed as they were. Other tests cover battles made up without a report, the caps by quality,
 * stage results and cached positions.
 */
#include "app/device/UT_PerformanceSettings.h"
#include "battle/replay/stage/BattleFixture.h"
#include "battle/replay/stage/PlayAnyReport.h"
#include "engine/core/Random.h"
#include "protocol/GamePBSerializer.h"

namespace {

using namespace Protocol;
using namespace reports;
using enum EntityType;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

using ReportTest = BattleFixture;

std::shared_ptr<ST_Unit_PB> Units(uint32_t id, uint64_t count) {
  return std::make_shared<ST_Unit_PB>(ST_Unit_PB{id, count});
}

TEST_F(ReportTest, GivesTheStartAndTheArmiesOfTheSettings) {
  const Report report = Between({{1, 5000, 3, 4}, {70, 6, 7, 8}}, {{}});
  report->atkSimpleStartInfo->startHeroList = {11, 12};
  report->defSimpleStartInfo->startHeroList = {21, 22, 23, 24};
  // Both sides get the same extra kinds, 5 of each for the defender and 99 for the attacker. Traps
  // belong to the defender, so a trap with 99 hit points would mean the wrong side was read.
  for (const auto& start : {report->atkSimpleStartInfo, report->defSimpleStartInfo})
    for (const uint32_t type : {7, 9, 10})
      start->startUnitList.push_back(std::make_shared<ST_UnitCount_PB>(
          ST_UnitCount_PB{type, start == report->defSimpleStartInfo ? 5u : 99u}));
  Flags().SetSpeed(BattleSpeedEnum::Speed_4);
  // Leftovers of an earlier battle. This report has no wall and no usable list of defending
  // heroes, so both values must be cleared and not kept.
  Settings().WallHP = Settings().Def_Hero_0_ID = 9;

  ASSERT_TRUE(Begin(report));
  const ECSBattleData& data = Data();
  EXPECT_THAT((std::array{data.StartAtkArmorNum, data.StartAtkInfantryNum, data.StartAtkPlaneNum,
                          data.StartAtkTankNum, data.StartDefArmorNum}),
              ElementsAre(1, 5000, 3, 4, 70));
  // 5000 infantry are capped at 1600, and the rate tells how much of the army that is: 1600 / 5000
  // = 0.32. The defender's 6 fit, hence a rate of 1 below.
  EXPECT_EQ(SettingManager::GetSpawnNum(true, Infantry), 1600);
  EXPECT_EQ(SettingManager::GetSpawnNum(false, Armor), 60);
  EXPECT_EQ(SettingManager::GetSpawnNum(false, Tank), 8);
  EXPECT_EQ(SettingManager::GetSpawnUnitLevel(false, Tank), 1);
  EXPECT_FLOAT_EQ(data.AtkInfantryNumRate, 0.32f);
  EXPECT_EQ(data.DefInfantryNumRate, 1);
  EXPECT_THAT((std::array{Settings().Atk_Hero_0_ID, Settings().Atk_Hero_1_ID, Settings().Atk_Hero_2_ID}),
              ElementsAre(11, 12, 0));
  EXPECT_EQ(Settings().Def_Hero_0_ID, 0) << "four heroes are none";
  EXPECT_EQ(SettingManager::GetTrapHP(Trap_Armor), 5);
  EXPECT_FALSE(data.HasWallInThisBattle);
  EXPECT_EQ(Settings().WallHP, 0);
  // The speed of 4 set before loading doesn't carry over into the new battle.
  EXPECT_EQ(Flags().BattleSpeed, 1);
}

TEST_F(ReportTest, CarriesOverWhatARoundLeavesOut) {
  const Report report = Siege();
  // With no corps named in the first round, the attacker keeps the numbers of the start, 150
  // infantry.
  report->roundInfo[0]->atkRoundInfo->CorpList.clear();
  // Only the tanks are named in the second round, so they are read from it while the infantry
  // stays at the first round's 50.
  report->roundInfo[1]->defRoundInfo->CorpList.resize(1);  // the tanks
  // Unlike unit counts, a missing wall means 0 and not the 200 of the round before.
  report->roundInfo[1]->defRoundInfo->wallHp = nullptr;
  ASSERT_TRUE(Data().UpdateAssetData(report));

  const auto& rounds = Data().roundData;
  EXPECT_EQ(Data().TotalRoundInThisBattle, 3);
  EXPECT_TRUE(Data().HasWallInThisBattle);
  EXPECT_EQ(Data().StartWallHP, 500);
  EXPECT_EQ(rounds.at(0).AtkInfantryNum, 150);
  EXPECT_EQ(rounds.at(0).WallHP, 200);
  EXPECT_EQ(rounds.at(0).AtkHero_0_ID, int32_t{captainID});
  EXPECT_EQ(rounds.at(1).DefTankNum, 5);
  EXPECT_EQ(rounds.at(1).DefInfantryNum, 50);
  EXPECT_EQ(rounds.at(1).TrapPlaneHP, 10);
  EXPECT_EQ(rounds.at(1).WallHP, 0) << "but not the wall";
  EXPECT_EQ(rounds.at(1).AtkHero_0_ID, 0) << "nor the heroes";
  EXPECT_THAT(rounds.at(2).HeroCastSkillList, IsEmpty());
}

TEST_F(ReportTest, SortsTheCastsOfBothSidesAndSumsTheirEffects) {
  const Report report = Between({}, {{}});
  // The defender casts first, so a list that simply put the attacker's casts in front would fail.
  ST_HeroBattleInfo_PB& defender = AddCast(report, 0, false, pilotID, 7);
  defender.killList.push_back(Units(infantryID, 3));
  defender.killList.push_back(Units(1, 500));  // no such unit
  defender.recoveryList = {Units(tankID, 2)};
  AddCast(report, 0, true, captainID, 20).useSkill->targetType = 5;
  // An order of 0 means that the hero is present but casts nothing: he shows up among the round's
  // heroes, and the list still has two casts.
  AddCast(report, 0, true, pilotID, 99).useOrder = 0;
  ASSERT_TRUE(Data().UpdateAssetData(report));

  const ECS_Battle_Round_Data& round = Data().roundData.at(0);
  EXPECT_EQ(round.AtkHero_1_ID, int32_t{pilotID});
  ASSERT_EQ(round.HeroCastSkillList.size(), 2u);
  const auto &first = round.HeroCastSkillList[0], &second = round.HeroCastSkillList[1];
  EXPECT_FALSE(first.IsAtk);
  EXPECT_EQ(first.Target, Infantry);
  // One entry for each line of the report, so 7 and 3 stay apart here but add up to 10 in the
  // effect; the line of an unknown unit is dropped.
  EXPECT_THAT(first.KillList, ElementsAre(Infantry, Infantry));
  EXPECT_THAT(first.RecoverList, ElementsAre(Tank));
  // The change is returned unsigned, so a loss has to be cast to a signed number before it reads
  // as -10.
  EXPECT_EQ(static_cast<int32_t>(first.SkillEffect.GetChangeNum(true, Infantry)), -10);
  EXPECT_EQ(first.SkillEffect.GetChangeNum(false, Tank), 2u);
  EXPECT_EQ(first.SkillEffect.GetChangeNum(false, Infantry), 0u);
  // At 4 power a unit, 10 killed attackers are -40 and 2 recovered defending tanks are 8.
  EXPECT_EQ(std::pair(first.AtkPowerEffect, first.DefPowerEffect), std::pair(-40l, 8l));
  EXPECT_EQ(second.SkillID, int32_t{captainSkillID});
  EXPECT_EQ(second.Target, UnKnown) << "no skill aims at traps";
  EXPECT_EQ(std::pair(second.AtkPowerEffect, second.DefPowerEffect), std::pair(0l, -80l));
}

TEST_F(ReportTest, TellsHowMuchTheLoserHasLost) {
  const struct {
    bool isAtkWin;
    int32_t defenders;
    uint32_t lastWall;
    float ratio;
  } cases[] = {{false, 100, 0, 0.75f}, {true, 100, 0, 0.9f}, {true, 0, 0, 1}, {true, 0, 1, 0}};
  for (const auto& each : cases) {
    // The first round has no units on either side, so a ratio taken from it instead of the last
    // round would be wrong.
    const Report report = Between({{.tanks = 1000}, {.tanks = each.defenders}},
                                  {{}, {{.tanks = 250}, {.tanks = each.defenders / 10}}});
    AddWall(report, 5, {5, each.lastWall});
    // Set before loading, because the ratio is worked out there and needs to know who lost.
    Data().IsAtkWin = each.isAtkWin;
    ASSERT_TRUE(Data().UpdateAssetData(report));
    EXPECT_FLOAT_EQ(Data().FailerPowerLostRatio, each.ratio);
  }
}

TEST_F(ReportTest, RefusesAnIncompleteOneAndKeepsTheOldBattle) {
  const Report old = Between({{.tanks = 7}, {}}, {{}});
  ASSERT_TRUE(Data().UpdateAssetData(old));
  Flags().SetSpeed(BattleSpeedEnum::Speed_2);

  // Each entry breaks one thing. The lambdas take the pointer by reference so that the first can
  // clear the report itself. The last three spoil the numbering 0, 1, 2 in turn: 0, 0, 2 has a
  // duplicate, 3, 1, 2 lacks the 0, and 0, 1, 8 has a gap.
  const std::pair<const char*, void (*)(Report&)> damages[] = {
      {"none", [](Report& report) { report = nullptr; }},
      {"no attacker", [](Report& report) { report->atkSimpleStartInfo = nullptr; }},
      {"no defender", [](Report& report) { report->defSimpleStartInfo = nullptr; }},
      {"no rounds", [](Report& report) { report->roundInfo.clear(); }},
      {"no attacker in a round", [](Report& report) { report->roundInfo[2]->atkRoundInfo = nullptr; }},
      {"no defender in a round", [](Report& report) { report->roundInfo[0]->defRoundInfo = nullptr; }},
      {"no skill",
       [](Report& report) { report->roundInfo[1]->defRoundInfo->heroList[0]->useSkill = nullptr; }},
      {"a round twice", [](Report& report) { report->roundInfo[1]->round = 0; }},
      {"rounds that count from 1", [](Report& report) { report->roundInfo[0]->round = 3; }},
      {"no last round", [](Report& report) { report->roundInfo[2]->round = 8; }}};
  for (const auto& [name, damage] : damages) {
    SCOPED_TRACE(name);
    // A fresh report each time, since the damage changes it in place and would otherwise add up.
    Report report = Siege();
    damage(report);
    EXPECT_FALSE(Data().UpdateAssetData(report));
    // Compares pointers: the very report loaded first must still be the current one.
    EXPECT_EQ(Data().CacheBattlePB, old);
    // The 7 tanks, the single round and the speed of 2 belong to the old battle. Siege has other
    // numbers and three rounds, so even a half-finished load would show.
    EXPECT_EQ(Data().StartAtkTankNum, 7);
    EXPECT_EQ(Data().roundData.size(), 1u);
    EXPECT_EQ(SettingManager::GetSpawnNum(true, Tank), 7);
    EXPECT_EQ(Flags().BattleSpeed, 2);
  }
}

TEST_F(ReportTest, CapsCountsThatAreTooLarge) {
  const Report report = Between({}, {{}});
  report->atkSimpleStartInfo->startUnitList[0]->unitCount = UINT32_MAX;
  // 2147483648, the smallest count that no longer fits a signed 32-bit number; without the cap it
  // would turn negative.
  report->roundInfo[0]->atkRoundInfo->CorpList[0]->unitNum = 1u << 31;
  AddWall(report, UINT32_MAX, {UINT32_MAX});
  AddCast(report, 0, true, captainID, UINT64_MAX);
  ASSERT_TRUE(Data().UpdateAssetData(report));

  const ECS_Battle_Round_Data& round = Data().roundData.at(0);
  EXPECT_THAT((std::array{Data().StartAtkTankNum, round.AtkTankNum, Data().StartWallHP, round.WallHP}),
              testing::Each(INT32_MAX));
  EXPECT_EQ(SettingManager::GetSpawnNum(true, Tank), 80);
  // The kills are capped before the sign is applied, so the result is -INT32_MAX and not
  // INT32_MIN.
  EXPECT_EQ(static_cast<int32_t>(round.HeroCastSkillList[0].SkillEffect.GetChangeNum(false, Infantry)),
            -INT32_MAX);
}

TEST_F(ReportTest, TakesAnyDamagedBytes) {
  const Report report = Between({{1, 2, 3, 4}, {4, 3, 2, 1}}, {{}, {}});
  AddWall(report, 5, {3, 0});
  AddCast(report, 1, true, captainID, 2);
  const std::string whole = GamePBSerializer::Encode(*report);
  std::map<bool, int> played;
  for (int i = 0; i < 200; ++i) {
    // Each turn starts from the undamaged bytes, so exactly one position differs at most.
    std::string bytes = whole;
    // The upper bound is excluded, so the index stays inside the string and the new byte can be
    // any value from 0 to 255.
    bytes[engine::Random::Range(0, int(bytes.size()))] = static_cast<char>(engine::Random::Range(0, 256));
    ++played[PlayAnyReport(*this, bytes)];
  }
  // Both outcomes must occur, or the 200 turns would have tried just one of the two ways, refusing
  // or playing.
  EXPECT_GT(played[true], 0);
  EXPECT_GT(played[false], 0);
}

TEST_F(ReportTest, SumsUpEachRound) {
  const Report report = Siege();
  const ST_BattleRoundInfo_PB& first = *report->roundInfo[0];
  // A recovery of 6 and kills of 15 by the tanks and 11 by a trap, chosen so that the sums for the
  // infantry come out as 150 + 6 = 156 and 156 - 26 = 130.
  first.atkRoundInfo->heroList[0]->recoveryList = {Units(infantryID, 6)};
  first.defRoundInfo->CorpList.front()->unitKill = {Units(infantryID, 15), Units(tankID, 5)};
  first.defRoundInfo->CorpList.back()->unitKill = {Units(infantryID, 11)};  // a trap
  ECSBattleData& data = Data();
  ASSERT_TRUE(data.UpdateAssetData(report));

  // Round -1 stands for the start. Attackers have no traps, and round 3 is past the last one, 2;
  // both give 0 instead of failing.
  EXPECT_EQ(data.GetUnitNumInRound(-1, false, Trap_Tank), 10);
  EXPECT_EQ(data.GetUnitNumInRound(0, true, Trap_Tank), 0);
  EXPECT_EQ(data.GetUnitNumInRound(3, true, Tank), 0);
  EXPECT_EQ(data.GetHeroKillUnitTotalNum(3, true, Infantry), 0);
  // The four numbers are the count before the round, after the casts, after the kills of the
  // units, and as the report has it. The defending infantry shows why the last two are kept apart:
  // 80 - 20 = 60 by the sums, but 50 in the report.
  EXPECT_THAT(data.ExportBattleData(), testing::AllOf(testing::StartsWith("总轮数:3\n"),
                                                      HasSubstr("0\tAtk\tInfantry\t150\t156\t130\t130\n"),
                                                      HasSubstr("0\tAtk\tTank\t30\t30\t25\t25\n"),
                                                      HasSubstr("0\tDef\tInfantry\t80\t60\t60\t50\n")));
  // Afterwards there are 15 made-up rounds but no report for them, so a lookup in round 14 has to
  // cope with a round the report lacks.
  data.UpdateAssetData_TutorialBattle();
  EXPECT_EQ(data.GetTrapKillUnitTotalNum(14, Infantry), 0) << "the last report has no such round";
}

TEST_F(ReportTest, KeepsTheResultOfAStage) {
  // Saved before loading, as in the game's own order for stages; loading a report must not wipe
  // it.
  Data().SavePvEData(1001, true, nullptr, 3);
  ASSERT_TRUE(Data().UpdateAssetData(Siege()));
  EXPECT_TRUE(Data().IsPvE && Data().PvE_Win);
  EXPECT_EQ(Data().PvE_Star, 3u);
  Data().SavePvEData(0, false, nullptr, 0);
  EXPECT_EQ(Data().PvE_SceneID, 100);
  Data().SavePvEData(77, false, nullptr, 0);
  EXPECT_EQ(Data().PvE_SceneID, 0);
}

TEST_F(ReportTest, MakesUpTheBattlesThatHaveNone) {
  ECSBattleData& data = Data();
  data.UpdateAssetData_TutorialBattle();
  EXPECT_EQ(data.roundData.size(), 15u);
  EXPECT_EQ(data.roundData.at(3).TrapTankHP, 100);
  EXPECT_EQ(data.roundData.at(3).WallHP, 2000);
  // The wall stands through round 3 and is gone from round 4 on.
  EXPECT_EQ(data.roundData.at(4).WallHP, 0);
  EXPECT_EQ(data.roundData.at(14).AtkInfantryNum, 3000);
  EXPECT_EQ(SettingManager::GetSpawnNum(true, Infantry), 1600);
  EXPECT_EQ(SettingManager::GetSpawnUnitLevel(true, Plane), 3);
  EXPECT_EQ(std::pair(data.StartTrapPlaneHP, SettingManager::GetTrapHP(Trap_Plane)), std::pair(1, 100));

  // The simulated battle takes its wall from the settings, and the wall keeps these 6 through
  // round 5.
  Settings().WallHP = 6;
  data.UpdateAssetData_SimulateBattle(true);
  EXPECT_EQ(data.roundData.size(), 20u);
  EXPECT_EQ(std::pair(data.roundData.at(5).WallHP, data.roundData.at(6).WallHP), std::pair(6, 0));
  EXPECT_EQ(data.TotalRoundInThisBattle, 15);

  data.UpdateAssetData_ConsoleBattle();
  EXPECT_EQ(data.TotalRoundInThisBattle, 0);
  EXPECT_EQ(Settings().WallHP, 0) << "or an unseen wall would stand in the desert";
  EXPECT_EQ(SettingManager::GetSpawnNum(false, Infantry), 800);
}

TEST_F(ReportTest, CapsTheArmiesByQuality) {
  const std::tuple<bool, int32_t, int32_t> cases[] = {
      {false, 400, 200}, {true, 400, 1600}, {true, 300, 800}, {true, 7, 400}};
  for (const auto& [isHigh, tier, infantry] : cases) {
    // The quality must be set before InitMaxUnitNum, which reads it. At low quality the cap is 200
    // even for the highest tier here; at high quality a tier it doesn't know, such as 7, gets 400.
    BattleController::SetIsUseHighQualtiy(isHigh);
    Data().InitMaxUnitNum(tier);
    EXPECT_EQ(Data().MaxInfantryNum, infantry);
  }
  // The change of setting works out the caps again by itself, without a call of InitMaxUnitNum.
  UT_PerformanceSettings::Instance()->ChangeQualitySetting(UT_Helper::LOW_QUALITY);
  EXPECT_FALSE(BattleController::IsUseHighQualtiy());
  EXPECT_EQ(Data().MaxInfantryNum, 200);
}

TEST_F(ReportTest, FindsTheGroupsOfASideAndKinds) {
  float x = 0;
  for (const EntityType kind : {Tank, Plane, Infantry})
    for (const bool isAtk : {true, false}) Data().AddCachePositions({TeamOf(isAtk), kind, {++x, 0}});
  // Infantry is asked for first, yet the tanks come first: the positions keep the order in which
  // they were added.
  EXPECT_THAT(Data().GetCachePositions(TeamType::Team_Def, std::array{Infantry, Tank}),
              ElementsAre(engine::Vector3(2, 0), engine::Vector3(6, 0)));
  EXPECT_THAT(Data().GetCachePositions(TeamType::Team_Atk, Armor), IsEmpty());
}

}  // namespace
