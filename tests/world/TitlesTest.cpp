// What floats over the entries of the world map.
#include "engine/graphics/SpriteRenderer.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/WorldText.h"
#include "engine/ui/widgets/Slider.h"
#include "protocol/World.h"
#include "stores/LC_UserInfoManager.h"
#include "ui/core/LayoutHelpers.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/widgets/WorldTitles.h"
#include "world/AllianceFixture.h"
#include "world/titles/MonsterTitles.h"
#include "world/titles/UI_WorldEntryTitle.h"

namespace {

using namespace Protocol;
using engine::SceneObject;
using Info = ST_WorldDataSimpleInfo_PB;

struct TitlesTest : AllianceFixture {
  enum Kind { City = 1, Mine, Monster, WarCity, Miracle, Station };

  TitlesTest() {
    Fill(tables().m_kCSVWorldEntryConfig,
         {{.ID = 1, .EntryID = City, .EntryType = 100},
          {.ID = 2, .EntryID = Mine, .EntryType = 201, .EntryConfig = "star=5;playernum=3"},
          {.ID = 3, .EntryID = Monster, .EntryType = 300},
          {.ID = 4, .EntryID = WarCity, .EntryType = 401},
          {.ID = 5, .EntryID = Miracle, .EntryType = 404},
          {.ID = 6, .EntryID = Station, .EntryType = 600}});
    Fill(tables().m_kCSVLanguage_en, {{.ID = 11000274, .EnText = "My city"},
                                      {.ID = 20001089, .EnText = "breached"},
                                      {.ID = 20001143, .EnText = "closed"},
                                      {.ID = 20001144, .EnText = "protected"},
                                      {.ID = 20001145, .EnText = "occupying"},
                                      {.ID = 20001148, .EnText = "opens $1$"},
                                      {.ID = 20001149, .EnText = "safe $1$"},
                                      {.ID = 20001151, .EnText = "taken $1$"},
                                      {.ID = 20001152, .EnText = "contested"},
                                      {.ID = 20001333, .EnText = "no king"}});
    Fill(tables().m_kCSVMircleTitleConfig, {{.ID = 1}});
    LC_DBHelper::Instance()->Init();
    SceneObject::New("sprites").Add<UI_SpriteManager>();
    time.SetServerTime(1000);

    ST_WorldCharSimpleList_PB players;
    players.dataList.push_back(std::make_shared<ST_WorldCharSimple_PB>(
        ST_WorldCharSimple_PB{.userID = 2, .userName = "Ada", .signature = "Hello", .titleID = 1}));
    LC_UserInfoManager::Instance()->UpdateSimpleInfo(players);
  }

  static std::shared_ptr<Info> Entry(Kind kind, Info info = {}) {
    info.dataEntry = std::make_shared<ST_Vector4Int_PB>(ST_Vector4Int_PB{.Y = kind});
    return std::make_shared<Info>(info);
  }
  template <class T>
  static T& New() {
    return SceneObject::NewRect("part").Add<T>();
  }
  // Gives each of the parts an object with such a component.
  template <class T = engine::WorldText>
  static void Make(std::initializer_list<TitlePart*> parts) {
    for (TitlePart* part : parts) *part = New<T>().Owner();
  }
  // "-" while it is hidden.
  static std::string Shown(const TitlePart& part) {
    if (!part->ActiveSelf()) return "-";
    const auto inWorld = part->Get<engine::WorldText>();
    return inWorld ? inWorld->Content() : part->Get<engine::Text>()->Content();
  }
  static std::string Lines(const KingWarLines& title) {
    return Shown(title.KingWarState) + "|" + Shown(title.KingWarTime) + "|" + Shown(title.KingWarLeague) +
           "|" + Shown(title.KingWarKingName);
  }
  void Pass(float seconds) {
    for (; seconds > 0; seconds -= 0.125f) app.Step(0.125f);
  }

  static UI_WorldEntryCityTitle_3D& CityTitle() {
    auto& title = New<UI_WorldEntryCityTitle_3D>();
    Make({&title.WorldEntryName, &title.SigntureText, &title.SignatureNode, &title.m_kPrisonIcon});
    Make<engine::SpriteRenderer>({&title.WorldEntryNameBG});
    title.NameLayout = &New<UT_3DUILayout>();
    title.NameAdapter = &New<UT_SpriteRendererAdapter>();
    return title;
  }
};

TEST_F(TitlesTest, ACityShowsItsOwnerAndNothingOfTheFormerOne) {
  auto& title = CityTitle();
  title.SetData(Entry(City, {.uid = 2, .leagueId = 10, .prisonCount = 3}));
  ASSERT_TRUE(StepUntil([&] { return Shown(title.WorldEntryName) == "[T10]Ada"; }));
  EXPECT_EQ(title.WorldEntryName->Get<engine::WorldText>()->GetColor().r, 0) << "an ally";
  EXPECT_EQ(Shown(title.SigntureText), "Hello");
  EXPECT_TRUE(title.m_kPrisonIcon->ActiveSelf());

  title.SetData(Entry(City, {.uid = 2, .leagueId = 11}));
  title.OnDealloc();
  title.Reuse();
  title.SetData(Entry(City, {.uid = 3}));  // unknown, and the answer about 11 is still to come
  Settle(2);
  EXPECT_EQ(Shown(title.WorldEntryName), "");
  EXPECT_FALSE(title.SignatureNode->ActiveSelf());

  title.SetData(Entry(City, {.uid = 1, .leagueId = 10}));
  EXPECT_EQ(Shown(title.WorldEntryName), "My city");
}

TEST_F(TitlesTest, AKingsIconGoesWhileTheWarIsFought) {
  auto& title = CityTitle();
  Make<engine::SpriteRenderer>({&title.KingWarTitleIcon});
  title.Init();
  title.SetData(Entry(City, {.uid = 2}));
  for (const auto& [stage, isShown] : {std::pair(MiracleWarStage::MWS_ProtectStage, true),
                                       {MiracleWarStage::MWS_FightStage, false},
                                       {MiracleWarStage::MWS_ProtectStage, true}}) {
    Store<AS_MiracleWar>()->m_warStage = static_cast<int32_t>(stage);
    Store<AS_MiracleWar>()->OnDataChange.Raise();
    EXPECT_EQ(title.KingWarTitleIcon->ActiveSelf(), isShown);
  }
}

TEST_F(TitlesTest, TagsInANameShowAsTheyAre) {
  auto& title = CityTitle();
  const auto height = [&](const char* name) {
    ST_WorldCharSimpleList_PB players;
    players.dataList.push_back(
        std::make_shared<ST_WorldCharSimple_PB>(ST_WorldCharSimple_PB{.userID = 2, .userName = name}));
    LC_UserInfoManager::Instance()->UpdateSimpleInfo(players);
    title.SetData(Entry(City, {.uid = 2}));
    return title.WorldEntryName->Get<engine::WorldText>()->LocalBounds().extents.y;
  };
  EXPECT_NEAR(height("<size=900>X</size>"), height("<X>"), 0.1f);
}

TEST_F(TitlesTest, ManyTitlesAskOnceForTheirAlliances) {
  std::vector<uint64_t> leagues;
  for (int i = 0; i < 100; ++i) leagues.push_back(100 + i % 20);
  LC_LeagueInfoManager::Instance()->PreloadBulkLeagueSimpleInfoDataEntry(leagues, false);
  TitlePart name;
  for (const uint64_t league : leagues) {
    auto& title = CityTitle();
    title.SetData(Entry(City, {.uid = 2, .leagueId = league}));
    name = title.WorldEntryName;
  }
  ASSERT_TRUE(StepUntil([&] { return Shown(name) == "[T119]Ada"; }));
  EXPECT_EQ(LeagueRequests(), 1u);
}

TEST_F(TitlesTest, ACityOnACanvasMakesRoomForTheSignature) {
  auto& title = New<UI_WorldEntryCityTitle>();
  Make<engine::Text>(
      {&title.WorldEntryName, &title.SignatureNode, &title.KingWarTitleIcon, &title.m_kNewOtherPlayerLevel});
  title.MyCityNode = SceneObject::NewRect("node").GetRect();
  title.uI_AdjustParentSizeByChild = &New<UI_AdjustParentSizeByChild>();
  title.NoSkin_WidthAndHeight = {30, 40};
  title.SetData(Entry(City, {.uid = 2}));
  EXPECT_EQ(Shown(title.WorldEntryName), "Ada");
  EXPECT_EQ(title.WorldEntryName->GetRect()->AnchoredPosition(), (engine::Vector2{-10, -16}));
  EXPECT_EQ(title.KingWarTitleIcon->GetTransform().LocalPosition().y, 80);
  EXPECT_EQ(title.MyCityNode->SizeDelta(), title.NoSkin_WidthAndHeight);
  EXPECT_EQ(Shown(title.m_kNewOtherPlayerLevel), "-");
}

TEST_F(TitlesTest, AStationShowsItsTagOnTheOwnersPlate) {
  auto& title = New<UI_WorldEntryStationTitle_3D>();
  Make({&title.m_kMyNode, &title.m_kOtherNode, &title.m_kOtherLeagueShortName});
  title.Reuse();
  title.SetData(Entry(Station, {.uid = 2, .leagueId = 11}));
  ASSERT_TRUE(StepUntil([&] { return title.m_kOtherNode->ActiveSelf(); }));
  EXPECT_EQ(Shown(title.m_kOtherLeagueShortName), "[T11]");
  EXPECT_FALSE(title.m_kMyNode->ActiveSelf());

  title.SetData(Entry(Station, {.uid = 3, .leagueId = 11}));
  EXPECT_FALSE(title.m_kOtherNode->ActiveSelf()) << "nothing is known of this one";
}

TEST_F(TitlesTest, TheMiracleTellsEachStage) {
  LC_LeagueInfoManager::Instance()->PreloadBulkLeagueSimpleInfoDataEntry({10, 11}, false);
  Settle();
  const auto occupation = [](uint64_t end) {
    return std::make_shared<ST_OccupyInfo_PB>(
        ST_OccupyInfo_PB{.lid = 11, .startTime = 900, .needOccupyTime = end - 900});
  };
  const struct {
    Info site;
    const char *inWorld, *onCanvas;
  } cases[] = {{{.miracleStage = 1}, "closed|-|-|-", "closed|-|-|-"},
               {{.leagueId = 10, .miracleStage = 2, .stageEndTime = 1061},
                "closed|opens 00:01:00|[T10]Name 10|-",
                "closed|opens 00:01:01|[T10]Name 10|-"},
               {{.leagueId = 10, .miracleStage = 3, .stageEndTime = 5},
                "protected|safe |[T10]Name 10|no king",
                "protected|safe |[T10]Name 10|no king"},
               {{.miracleStage = 4}, "contested|-|-|-", "contested|-|-|-"},
               {{.miracleStage = 4, .occupyInfo = occupation(1010)},
                "occupying|taken 00:00:09|[T11]Name 11|-",
                "occupying|taken 00:00:10|[T11]Name 11|-"},
               {{.leagueId = 10, .miracleStage = 4, .stageEndTime = 1003, .occupyInfo = occupation(999)},
                "protected|safe 00:00:02|[T10]Name 10|-",
                "protected|safe 00:00:03|[T10]Name 10|"},
               {{.miracleStage = 5}, "-|-|-|-", "-|-|-|-"}};
  auto& inWorld = New<UI_WorldEntryKingWarTitle_3D>();
  auto& onCanvas = New<UI_WorldEntryKingWarTitle>();
  for (const auto& each : cases) {
    for (UI_WorldEntryKingWarTitle* title : {static_cast<UI_WorldEntryKingWarTitle*>(&inWorld), &onCanvas}) {
      Make({&title->KingWarState, &title->KingWarTime, &title->KingWarLeague, &title->KingWarKingName});
      title->Reuse();
      title->SetData(Entry(Miracle, each.site));
    }
    EXPECT_EQ(Lines(inWorld), each.inWorld);
    EXPECT_EQ(Lines(onCanvas), each.onCanvas);
  }

  inWorld.SetData(Entry(Miracle, cases[1].site));
  Pass(2.25f);
  inWorld.OnDealloc();
  Pass(2);
  EXPECT_EQ(Shown(inWorld.KingWarTime), "opens 00:00:58") << "it stops in the pool";
  inWorld.SetData(Entry(Miracle, cases[1].site));
  time.SetServerTime(1040);
  Pass(1.25f);
  EXPECT_EQ(Shown(inWorld.KingWarTime), "opens 00:00:20") << "the device has slept";
}

TEST_F(TitlesTest, AMonsterShowsItsLossAndTakesTurns) {
  auto& title = New<UI_WorldEntrySingleMonsterTitle_lite_3D>();
  Make({&title.HpTimetext, &title.Delhp});
  title.Delhp->SetActive(false);
  SceneObject& bar = SceneObject::New("bar");
  bar.SetActive(false);
  title.hpSlider = &bar.Add<UT_SpriteRendererSlider>();
  title.hpSlider->m_FrontSprite = &New<engine::SpriteRenderer>();
  title.hpSlider->m_BackgroundSprite = &New<engine::SpriteRenderer>();
  title.Init();
  title.SetData(Entry(Monster, {.stageEndTime = 4725, .hp = 7525}));
  Pass(1);
  EXPECT_EQ(Shown(title.HpTimetext), "75.25%");
  EXPECT_EQ(Shown(title.Delhp), "-");

  title.SetData(Entry(Monster, {.stageEndTime = 4725, .hp = 6525}));
  Pass(0.5f);
  EXPECT_EQ(Shown(title.Delhp), "-10.00%");
  EXPECT_FLOAT_EQ(title.hpSlider->Percentage(), 0.6525f);
  Pass(4);
  EXPECT_EQ(Shown(title.Delhp), "-");
  EXPECT_THAT(Shown(title.HpTimetext), testing::MatchesRegex("01:0.:.."));

  title.SetData(Entry(Monster, {.hp = 6000}));
  Pass(3);
  title.OnDealloc();
  Pass(0.25f);
  EXPECT_EQ(title.Delhp->GetTransform().LocalPosition().y, 0);
  EXPECT_EQ(title.Delhp->Get<engine::WorldText>()->GetColor().a, 1);
}

TEST_F(TitlesTest, AMonsterOnACanvasLooksAtItsHealthOnceInATurn) {
  auto& title = New<UI_WorldEntrySingleMonsterTitle_lite>();
  Make<engine::Text>({&title.HpTimetext, &title.Delhp, &title.WorldEntryLevel});
  title.hpSlider = &New<engine::Slider>();
  title.SetData(Entry(Monster, {.hp = 10000}));
  title.SetData(Entry(Monster, {.hp = 9000}));
  Pass(4);
  EXPECT_EQ(Shown(title.HpTimetext), "100.00%");
  Pass(2);
  EXPECT_EQ(Shown(title.HpTimetext), "00:00:00");
  EXPECT_EQ(Shown(title.Delhp), "-10.00%");
  EXPECT_FLOAT_EQ(title.hpSlider->Value(), 0.9f);
}

TEST_F(TitlesTest, OneTitleServesAllKinds) {
  auto& title = New<UI_WorldEntryTitle>();
  Make<engine::Text>({&title.WorldEntryName1,
                      &title.WorldEntryName2,
                      &title.WorldEntryName3,
                      &title.WorldEntryNameMySkin,
                      &title.WorldEntryNameOtherSkin,
                      &title.WorldEntryLevel1,
                      &title.WorldEntryLevel2,
                      &title.WorldEntryLevel3,
                      &title.WorldEntryLevelMySkin,
                      &title.WorldEntryLevelOtherSkin,
                      &title.NameNode,
                      &title.LevelNode,
                      &title.StarsGrid,
                      &title.Slot2,
                      &title.Slot3,
                      &title.Collect3_1,
                      &title.Collect3_2,
                      &title.m_kOccupiedState,
                      &title.m_kDamageSliderValue,
                      &title.m_kLeagueName});
  for (int i = 0; i < 4; ++i) SceneObject::New("star", &title.StarsGrid->GetTransform());
  title.SetData(Entry(Mine, {.gActionList = {5, 6}}));
  EXPECT_THAT(title.StarsGrid->GetAllBelow<engine::Transform>(), testing::SizeIs(1 + 3));
  for (const TitlePart& part : {title.LevelNode, title.Slot3, title.Collect3_2})
    EXPECT_TRUE(part->ActiveSelf());
  for (const TitlePart& part : {title.NameNode, title.Slot2, title.Collect3_1})
    EXPECT_FALSE(part->ActiveSelf());

  Fill(tables().m_kCSVLeagueCityConfig, {{.ID = WarCity, .Durabl = 200}});
  Fill(tables().m_kCSVGameConfig, {{.ID = 67, .ValueInt = 3000}});
  ST_WorldDataEntry_PB snapshot{.detailEntry = std::make_shared<ST_WorldDataDetailInfo_PB>()};
  snapshot.detailEntry->detail_City = std::make_shared<ST_WorldDataDetail_City_PB>();
  snapshot.detailEntry->detail_City->defense =
      std::make_shared<ST_DefenseAsset_PB>(ST_DefenseAsset_PB{.durable = 50});
  server.On(
      "/getcityworlddata",
      {Plain({{"status", NW_Helper::SerializeInt32(1)}, {"datasnap", GamePBSerializer::Encode(snapshot)}})});
  title.m_kOccupiedState->GetTransform().SetParent(&SceneObject::New("line").GetTransform());
  title.SetData(Entry(WarCity, {.leagueId = 11}));
  EXPECT_TRUE(StepUntil([&] {
    return Shown(title.m_kDamageSliderValue) == "50/200" && Shown(title.m_kLeagueName) == "[T11]Name 11";
  }));
  EXPECT_EQ(Shown(title.m_kOccupiedState), "breached");

  title.SetData(Entry(City, {.uid = 2, .leagueId = 11}));
  EXPECT_EQ(Shown(title.WorldEntryName3), "[T11]Ada");
}

}  // namespace
