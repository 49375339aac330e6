#include "city/BuildingsFixture.h"
#include "engine/effects/ParticleSystem.h"
#include "render/effects/RD_Gfx.h"
#include "render/effects/RD_GfxLayer_Particle.h"

namespace {

using engine::SceneObject;
using engine::Value;
using Protocol::ActionType;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using enum UT_PrefabPoolManager::PrefabType;

struct BuildingActions : BuildingsFixture {
  // A second camp, with the id 4, holds units.
  void Train() {
    Protocol::ST_BuildingAsset_PB value;
    for (const auto& [id, type, x, y, level] : Start({{4, campType, 40, 40}}))
      value.buildings.push_back(One(Protocol::ST_Building_PB{
          .buildingID = id, .x = x, .y = y, .buildingtype = type, .buildinglevel = level}));
    value.buildings.back()->units =
        One(Protocol::ST_UnitAsset_PB{.units = {One(Protocol::ST_Unit_PB{.unitid = 1, .unitnum = 5})}});
    Tell("as_building", value);
  }
  void Request(int32_t type, const Value::List& parameters) {
    city->RequestStartActionOnBuildingSlot(2, ActionType(type), parameters);
  }

  const Building camp = city->FindBuilding(2);
};

TEST_F(BuildingActions, EachCommandSendsItsFieldsInOrder) {
  const struct {
    int32_t type;
    Value::List parameters;
    const char *request, *fields;
  } cases[] = {{1, {7}, "actionstart", "buildingid=2&actiontype=1&buildingtype=7"},
               {2, {}, "actionstart", "buildingid=2&actiontype=2"},
               {201, {11, 30.0}, "actionstart", "buildingid=2&actiontype=201&unittype=11&unitnum=30"},
               {350, {}, "actionstart", "buildingid=2&actiontype=350"},
               {1001, {"9007199254740993"}, "actioncommand", "actionid=9007199254740993&actiontype=1001"},
               {1001, {"soon"}, "actioncommand", "actionid=0&actiontype=1001"},
               {1002, {}, "actioncommand", "buildingid=2&actiontype=1002"},
               {1003, {"8"}, "actioncommand", "actiontype=1003&actionid=8"},
               {1004, {8, 31, 2}, "actioncommand", "actiontype=1004&actionid=8&itemtypeid=31&itemcount=2"},
               {1006, {uint64_t{8}}, "actioncommand", "actionid=8&actiontype=1006"}};
  std::map<std::string, size_t> counts;
  for (const auto& [type, parameters, request, fields] : cases) {
    Answer(request, 1);
    Request(type, parameters);
    EXPECT_THAT(Sent(request, ++counts[request]).back(), testing::StartsWith(fields));
  }
}

TEST_F(BuildingActions, BadParametersAndAThirdJobSendNothing) {
  const std::pair<int32_t, Value::List> cases[] = {{1, {}},         {1, {"7"}},     {201, {11}},
                                                   {201, {11, -1}}, {1001, {}},     {1003, {true}},
                                                   {1006, {"8"}},   {1004, {8, 31}}};
  for (const auto& [type, parameters] : cases) EXPECT_ANY_THROW(Request(type, parameters)) << type;
  Request(999, {});

  Answer("actionstart", 1);
  RunJobs({{1, 2, 1}, {2, 2, 3}, {3, 201, 2}});
  Request(2, {});
  Request(201, {11, 1});
  EXPECT_THAT(Sent("actionstart", 1), ElementsAre(testing::HasSubstr("actiontype=201")));
  EXPECT_THAT(Sent("actioncommand", 0), IsEmpty());
}

TEST_F(BuildingActions, ATapAsksForHelpUntilTheJobWasHelped) {
  auto& types = LC_DBManager::Instance()->m_kCSVBuildingConfig;
  const_cast<CF_BuildingConfig::DataEntry*>(types->GetEntryPtr(mineType))->Type =
      int32_t(Protocol::BuildingType::BT_LEAGUECENTER);
  RunJobs({{7, 201, 2}, {8, 2, 2}});
  EXPECT_EQ(Buttons(camp), "") << "without an alliance";
  Tell("as_league", Protocol::ST_LeagueAsset_PB{.inLeague = true});
  Pass(1);
  EXPECT_EQ(Buttons(camp), "Helper");

  Answer("actioncommand", 1);
  Tap(21, 21);
  EXPECT_FALSE(city->CurSelectCityObject());
  EXPECT_THAT(Sent("actioncommand", 1), ElementsAre(testing::StartsWith("actiontype=1011&actionid=8")));

  Tell("as_league", Protocol::ST_LeagueAsset_PB{});
  Pass(1);
  EXPECT_FALSE(camp->pro_CanHelp()) << "he has left the alliance";
  Tell("as_league", Protocol::ST_LeagueAsset_PB{.inLeague = true});
  RunJobs({{8, 2, 2, true}});
  EXPECT_EQ(Buttons(camp), "");

  RunJobs({});
  camp->RequestHelp();
  EXPECT_THAT(log, Contains("Can't find action in building,BuildingSlotID=2"));
}

TEST_F(BuildingActions, UnitsAreFetchedFromTheBuildingThatHoldsThem) {
  Train();
  EXPECT_EQ(Buttons(camp), "Receive");
  Answer("actioncommand", 4);
  city->ReceiveUnit(2);
  EXPECT_EQ(Buttons(camp), "") << "while the request is under way";
  EXPECT_THAT(Sent("actioncommand", 1), ElementsAre(testing::StartsWith("actiontype=1035&buildingid=4")));
  EXPECT_EQ(Buttons(camp), "Receive") << "it was refused";
}

TEST_F(BuildingActions, TheButtonComesBackWhenNoAnswerDoes) {
  Train();
  network.m_eContentState = NetState::NS_NotContent;
  Pass(1);
  camp->OnButtonReceiveUnit(true);
  Pass(2);
  EXPECT_EQ(Buttons(camp), "") << "the news may still tell of it";
  Pass(2);
  EXPECT_EQ(Buttons(camp), "Receive");
}

TEST_F(BuildingActions, AReusedTitleBeginsWithoutButtons) {
  Train();
  Receive({{1, baseType, 30, 30}});
  Receive(Start({{5, mineType, 2, 2}, {6, mineType, 4, 2}}));
  for (const int32_t id : {2, 3, 5, 6}) EXPECT_EQ(Buttons(city->FindBuilding(id)), "");
  EXPECT_EQ(InUse(PT_UI, "Title"), 5u);
  EXPECT_EQ(InUse(PT_UI, "Name"), 5u);
}

TEST_F(BuildingActions, OnlyAnUpgradeThatRaisedTheLevelIsCelebrated) {
  constexpr const char *dust = "FX_JianZaoKaiShi_2X2", *done = "FX_JianZaoWanCheng_2x2";
  for (const char* name : {dust, done}) Template(PT_GFX, name).Add<RD_Gfx>();
  city->ShowUpgradeBuild(2);
  city->ShowUpgradeBuild(2);
  EXPECT_EQ(InUse(PT_GFX, dust), 1u);
  city->HideUpgradeBuild(2);
  EXPECT_EQ(InUse(PT_GFX, dust) + InUse(PT_GFX, done), 0u) << "cancelled";

  city->ShowUpgradeBuild(2);
  Receive({{1, baseType, 30, 30}, {2, campType, 20, 20, 2}});
  city->HideUpgradeBuild(2);
  EXPECT_EQ(InUse(PT_GFX, done), 1u);

  city->ShowBuildEmpty(2);
  Receive({{1, baseType, 30, 30}});
  EXPECT_EQ(InUse(PT_GFX, dust), 0u) << "it has gone with its building";
}

TEST_F(BuildingActions, TheDustOfConstructionComesBackWithTheCity) {
  SceneObject& dust = Template(PT_GFX, "FX_JianZaoKaiShi_2X2");
  dust.Add<RD_Gfx>();
  dust.Add<engine::ParticleSystem>();
  dust.Add<RD_GfxLayer_Particle>();
  city->ShowBuildEmpty(2);
  city->HideScene();
  city->ShowScene();
  EXPECT_TRUE(camp->Owner()->GetBelow<engine::ParticleSystem>()->IsPlaying());
}

}  // namespace
