// The forced tutorials, their conditions and sections, and the chapters of missions.
#include "city/CitySceneFixture.h"
#include "config/LC_DBManager.h"
#include "engine/ui/widgets/Button.h"
#include "protocol/Task.h"
#include "render/camera/CA_Controller_Base.h"
#include "render/effects/RD_Gfx.h"
#include "stores/AllStores.h"
#include "support/FillTable.h"
#include "support/OutlivesEvent.h"
#include "tutorial/TutorialScreens.h"
#include "tutorial/beginner/LC_BeginnerTutorialBase.h"
#include "tutorial/recommended/LC_BeginnerMissionManager.h"

namespace {

using engine::SceneObject;
using testing::ElementsAre;
using testing::HasSubstr;
using Section = CF_BeginnerTutorialSection::DataEntry;
using Tutorial = CF_BeginnerTutorial::DataEntry;

// A player who has finished tutorial 1, in a city with an overlay that notes what it is told.
struct BeginnerTutorialTest : CitySceneFixture {
  BeginnerTutorialTest() {
    Run(R"(
      lua_UT_Helper = {
        CreateTutorialData = function() return {} end,
        CreateTutorialSectionTable = function(step, tap) pointed, onTap = step.m_kTargetNode, tap return {} end,
        CreateStoryTalkTable = function(lines, _, skip) lineCount, onSkip = #lines, skip return {} end})");
    Store<AS_UserInfo>()->SetUserID(7);
    Store<AS_BeginnerTutorial>()->m_kFinishedTutotrialMap = {1};
    button.Clicked.Add(OutlivesEvent([this] { ++clicks; }));
  }

  void Begin(std::initializer_list<Tutorial> rows, std::initializer_list<Section> sections) {
    Fill(LC_DBManager::Instance()->m_kCSVTutorial, rows);
    Fill(LC_DBManager::Instance()->m_kCSVTutorialSection, sections);
    tutorials.Init();
    Pass(0.5f);
  }
  void Pass(float seconds) {
    for (; seconds > 0; seconds -= 0.125f) tutorials.UpdateLogic(now += 0.125f);
  }
  void LetServerFinish(uint32_t status, std::vector<uint32_t> finished) {
    const Protocol::ST_BeginnerTutorialAsset_PB value{.FinishedTutorialList = std::move(finished)};
    server.On(
        "/finishtutorial",
        {Plain({{"status", NW_Helper::SerializeUint32(status)},
                {"as_beginner_tutorial", NW_Helper::SerializeInt32(0) + GamePBSerializer::Encode(value)}})});
  }
  bool IsPlayerFree() const {
    return !IsOpen(TutorialScreens::overlay) && game.GetMainCameraCtrl()->CanMove();
  }

  static constexpr Section click{
      .ID = 10, .SectionType = 4, .UIType = "UI_SYSTEM_MAINCITYUI", .TargetNode = "Go"};
  static constexpr Tutorial never{.ID = 9999, .SectionList = "10", .StartCondition = "SCENE_TYPE"};

  LC_BeginnerTutorialManager& tutorials = *LC_BeginnerTutorialManager::Instance();
  engine::Button& button =
      SceneObject::NewRect("Go", &stage.manager.GetUISystem(TutorialScreens::mainScreen)->GetTransform())
          .Add<engine::Button>();
  int clicks = 0;
  float now = 0;
};

TEST_F(BeginnerTutorialTest, ConditionsReadThePlayersState) {
  const std::pair<const char*, bool> cases[] = {{"SCENE_TYPE 2", true},
                                                {"SCENE_TYPE", false},
                                                {"PRE_TUTORIAL 1", true},
                                                {"PRE_TUTORIAL -1", false},
                                                {"BUILDING_LEVEL 1020000 1", true},
                                                {"BUILDING_LEVEL 1020000 2", false},
                                                {"BUILDING_LEVEL 1020000", true},
                                                {"GET_BUILDING 1030000", true},
                                                {"GET_BUILDING 1030000 0", false},
                                                {"GET_BUILDING 1080000 5", false},
                                                {"ENABLE_UI UI_SYSTEM_MAINCITYUI", true},
                                                {"IN_UI  UI_SYSTEM_MAINCITYUI", false},
                                                {"CHECK_HAVE_ITEM 5 1", false},
                                                {"ACTION_PROCESSING 2 1020000", false},
                                                {"FIRST_ENTER_GAME", true},
                                                {"FIRST_ENTER_BIGMAP", false},
                                                {"CHECK_GIFT_ANIM", false},
                                                {"BUILDING_HAVE_UNIT 1020000", false}};
  for (const auto& [text, holds] : cases) EXPECT_EQ(LC_TutorialCondition(text).Check(), holds) << text;

  log.clear();
  const auto conditions = LC_TutorialCondition::ParseList("scene_type 2|");
  for (const auto& condition : conditions) EXPECT_FALSE(condition.Check());
  EXPECT_THAT(log, ElementsAre(HasSubstr("Unsupported condition"), HasSubstr("config error")));
}

TEST_F(BeginnerTutorialTest, RunsItsSectionsAndFreesThePlayer) {
  LetServerFinish(1, {1, 2});
  Begin({{.ID = 2, .SectionList = "20|404|30|10|40", .CheckFinishIndex = -1}, {.ID = 1}, never},
        {click,
         {.ID = 20, .SectionType = 1, .TalkContent = "1|2", .TalkModelInfo = "None=|0||0|1|0;None=|0||0|1|0"},
         {.ID = 30, .SectionType = 3, .TargetBuildingTypeID = campType},
         {.ID = 40, .SectionType = 5, .TargetBuildingTypeID = campType}});
  EXPECT_EQ(Run("return lineCount").Integer(), 2);
  EXPECT_FALSE(game.GetMainCameraCtrl()->CanMove());
  EXPECT_TRUE(tutorials.IsInBeginnerTutorial());

  Run("onSkip()");
  Pass(1);
  EXPECT_FALSE(IsOpen("UI_SYSTEM_STORY_TALK"));
  ASSERT_EQ(Run("return pointed").Text(), "Go");

  button.Owner()->SetActive(false);
  Pass(1);
  EXPECT_EQ(tutorials.pro_CurrentTutorial()->pro_State(), LC_BeginnerTutorialBase::TutorialState::TS_PAUSE);
  button.Owner()->SetActive(true);
  Pass(1);
  LC_LuaManager::Instance()->GetFunction("onTap")(2, button.Owner());
  Pass(1);
  EXPECT_EQ(clicks, 1);

  Run("onTap(3, nil)");
  Pass(1);
  EXPECT_EQ(city->SelectBuildingID(), 2);
  EXPECT_THAT(Exchange("finishtutorial", 1), ElementsAre(HasSubstr("tutorialid=2")));
  EXPECT_TRUE(IsPlayerFree());
}

TEST_F(BeginnerTutorialTest, ARefusedOrLostFinishLocksNobodyIn) {
  LetServerFinish(2, {1});
  Begin({{.ID = 5002, .SectionList = "20", .StartCondition = "GET_BUILDING 1030000"}, {.ID = 1}, never},
        {{.ID = 20, .SectionType = 8}});
  Receive(Start({{4, mineType, 14, 10}}));  // it can't start again
  Exchange("finishtutorial", 1);
  Pass(0.5f);
  EXPECT_TRUE(IsPlayerFree());
  EXPECT_TRUE(tutorials.IsNotFinished(5002));

  Receive(Start());
  Pass(13);
  EXPECT_FALSE(IsPlayerFree()) << "no answer is handled meanwhile";
  Pass(3);
  EXPECT_TRUE(IsPlayerFree());
  EXPECT_FALSE(tutorials.IsNotFinished(5002));
}

TEST_F(BeginnerTutorialTest, AMalformedRowCostsOnlyItsTutorial) {
  Begin(
      {{.ID = 2, .SectionList = "20"},
       {.ID = 3, .SectionList = "30"},
       {.ID = 4, .SectionList = "404"},
       {.ID = 6, .SectionList = "60"},
       {.ID = 5, .SectionList = "10"}},
      {click,
       {.ID = 60, .SectionType = 1, .TalkContent = "1", .TalkModelInfo = "None=|0||0|1"},
       {.ID = 20, .SectionType = 1, .TalkContent = "1|2|3", .TalkModelInfo = "None=|0||0|1|0;None=|0||0|1|0"},
       {.ID = 30, .SectionType = 4, .LocationOffset = "1 x 3"}});
  EXPECT_EQ(tutorials.pro_CurrentTutorialID(), 5);
  EXPECT_THAT(log, ElementsAre(HasSubstr("Tutorial section config error."), HasSubstr("Tutorial 3"),
                               HasSubstr("Tutorial 4"), HasSubstr("Tutorial 6")));
}

TEST_F(BeginnerTutorialTest, PressesMovesAndWaitsForAScreen) {
  Begin({{.ID = 2, .SectionList = "20|30|40|10", .CheckFinishIndex = -1}, never},
        {click,
         {.ID = 20, .SectionType = 2, .UIType = "UI_SYSTEM_MAINCITYUI", .TargetNode = "Go"},
         {.ID = 30,
          .SectionType = 6,
          .UIType = "UI_SYSTEM_MAINCITYUI",
          .TargetNode = "Go",
          .TutorialLiveTime = 4,
          .ScaleOffset = "2 2 2"},
         {.ID = 40, .SectionType = 10, .UIType = "UI_SYSTEM_OTHER", .TargetNode = "Late"}});
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(button.GetTransform().LocalScale().x, 2);
  Pass(4);
  EXPECT_EQ(button.GetTransform().LocalScale().x, 1);
  ASSERT_TRUE(IsOpen("UI_SYSTEM_OTHER"));
  SceneObject::NewRect("Late", &stage.manager.GetUISystem("UI_SYSTEM_OTHER")->GetTransform());
  Pass(10);
  EXPECT_EQ(tutorials.pro_CurrentTutorial()->pro_CurSectionID(), 40);
  stage.manager.UnLoadUISystem("UI_SYSTEM_OTHER");
  app.Step(0);  // now it is gone, too
  Pass(0.25f);
  EXPECT_EQ(tutorials.pro_CurrentTutorial()->pro_CurSectionID(), 10);
}

TEST_F(BeginnerTutorialTest, TriesAnEffectUntilItsTimeIsOver) {
  Begin({{.ID = 2, .SectionList = "20|10", .CheckFinishIndex = -1}, never},
        {click,
         {.ID = 20,
          .SectionType = 7,
          .UIType = "UI_SYSTEM_MAINCITYUI",
          .TargetNode = "Go",
          .GfxName = "Shine",
          .TutorialLiveTime = 2}});
  Template(PrefabType::PT_GFX, "Shine").Add<RD_Gfx>();
  Pass(1);
  EXPECT_EQ(InUse(PrefabType::PT_GFX, "Shine"), 1u);
  EXPECT_EQ(tutorials.pro_CurrentTutorial()->pro_CurSectionID(), 20);
  Pass(2);
  EXPECT_EQ(tutorials.pro_CurrentTutorial()->pro_CurSectionID(), 10);
}

TEST_F(BeginnerTutorialTest, AChapterIsCollectedOnceAllItsMissionsAreDone) {
  auto& missions = *LC_BeginnerMissionManager::Instance();
  EXPECT_EQ(missions.GetChapterLimit(0), 99) << "an old player";
  Fill(LC_DBManager::Instance()->m_kCSVBeginnerMissionTutorialChapter, {{.ID = 1, .TaskList = "1|2|3"}});
  Fill(LC_DBManager::Instance()->m_kCSVBeginnerMissionTutorialTask,
       {{.ID = 2, .TaskType = 1, .TaskObject = "1 1010000 3 1"}});
  AS_BeginnerMission& store = *Store<AS_BeginnerMission>();
  store.m_bOldPlayer = false;
  store.m_kChapterRewardMap.Set(1, 0);
  for (const MissionTaskData& mission : {MissionTaskData(1, 0, 1), {2, 0, 2}, {3, 2, 1}, {4, 0, 0}})
    store.m_kMissionRewardMap.Set(mission.TaskID, mission);
  missions.StartFirstChapter();
  EXPECT_EQ(missions.GetCanReceiveRewardNum(), 1);
  EXPECT_FALSE(missions.GetChapterMissionReward());

  store.m_kMissionRewardMap.Find(2)->Progress = 3;
  EXPECT_EQ(missions.GetCanReceiveRewardNum(), 3);
  Answer("chaptertaskreward", 1);
  EXPECT_TRUE(missions.GetChapterMissionReward());
  EXPECT_THAT(Exchange("chaptertaskreward", 2),
              testing::UnorderedElementsAre(HasSubstr("tid=1"), HasSubstr("tid=2")));
  EXPECT_TRUE(missions.IsMissionAllFinished());
}

TEST_F(BeginnerTutorialTest, AChapterCanBeCollectedAgainWhenNobodyHasPaid) {
  auto& missions = *LC_BeginnerMissionManager::Instance();
  Fill(LC_DBManager::Instance()->m_kCSVBeginnerMissionTutorialChapter, {{.ID = 1, .TaskList = "1"}});
  const auto task =
      std::make_shared<Protocol::ST_ChapterTask_PB>(Protocol::ST_ChapterTask_PB{.taskID = 1, .progress = 1});
  const auto chapter = std::make_shared<Protocol::ST_ChapterInfo_PB>(
      Protocol::ST_ChapterInfo_PB{.chapterID = 1, .tasks = {task}});
  NW_DataForm answer;
  answer.AddEntry("as_userchapters",
                  NW_Helper::SerializeInt32(0) + GamePBSerializer::Encode(Protocol::ST_Asset_Chapters_PB{
                                                     .curChapter = 1, .chapters = {chapter}}));
  Store<AS_BeginnerMission>()->ParseResponData(answer);
  EXPECT_TRUE(missions.GetChapterMissionReward());
  EXPECT_TRUE(missions.IsMissionAllFinished());
  Answer("chaptertaskreward", 0);
  Exchange("chaptertaskreward", 1);
  EXPECT_TRUE(missions.IsMissionAllFinished()) << "the news may still tell of it";
  app.Step(4);
  EXPECT_FALSE(missions.IsMissionAllFinished());
  EXPECT_EQ(missions.GetCanReceiveRewardNum(), 2);
}

}  // namespace
