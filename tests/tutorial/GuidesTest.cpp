// The guides that lead from a goal to its button.
#include "engine/ui/widgets/ScrollView.h"
#include "protocol/Alliance.h"
#include "tutorial/GuidesFixture.h"
#include "tutorial/recommended/FirstTimeKinds.h"
#include "tutorial/recommended/GoalKinds.h"

namespace {

using namespace targets;
using engine::Vector2;
using engine::Vector3;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using enum LC_RecTutorialBase::TutorialType;
using enum Protocol::ActionType;

constexpr int32_t laboratory = 1070000;
constexpr char nobody[] = "None=|0||0|1|0";

struct GuidesTest : GuidesFixture {
  GuidesTest() {
    Fill(tables.m_kCSVBuildingLevelUp,
         {{.ID = 1, .BuildingType = mineType, .BuildingLevel = 0, .AssetsRequire = "1 1 0 0"},
          {.ID = 2, .BuildingType = campType, .BuildingLevel = 0, .AssetsRequire = "1 1 0 5"},
          {.ID = 3, .BuildingType = campType, .BuildingLevel = 1, .AssetsRequire = "1 1 0 0"},
          {.ID = 4,
           .BuildingType = baseType,
           .BuildingLevel = 1,
           .AssetsRequire = "1 1 0 0",
           .LevelUpCondition = "6 1 1 0|3 1020000 1 0|3 1030000 2 0|3 1080000 1 0"}});
    LC_DBHelper::Instance()->Init();
  }

  bool Begin(const Goal& goal) {
    const bool isInstalled = guides.StartMissionConditionTutorial(goal);
    Pass();
    return isInstalled;
  }
  // As far as the card in the list, which the guide then holds still.
  engine::ScrollView& GoToCard(int32_t type) {
    if (!Node(MainButton("BuildButton")).Get<engine::Button>()) Button(MainButton("BuildButton"));
    stage.manager.UnLoadUISystem(buildList.id);
    EXPECT_TRUE(Begin({.X = 1, .Y = type, .Z = 1, .W = 1}));
    TapTarget();
    Offer(buildList.id, "JumpToPageWithTargetID");
    EXPECT_FALSE(Part("Pointer").ActiveSelf()) << "there is nothing to point at yet";
    Button(buildList(
        engine::Concat("Scroll View/Viewport/Content/UIComponent_FreedomBuild|", type, "/BtnSelf")));
    auto& list = Node(buildList("Scroll View")).Add<engine::ScrollView>();
    list.SetContent(Node(buildList("Scroll View/Viewport/Content")).GetRect());
    Pass();
    EXPECT_TRUE(Part("Pointer").ActiveSelf());
    return list;
  }
  static void StartJob(Protocol::ActionType type, uint32_t building) {
    Give<AS_LocalAction>("as_localaction",
                         Protocol::ST_LocalActionAsset_PB{.actionList = {One(Protocol::ST_LocalActionEntry_PB{
                                                              .actionid = 1,
                                                              .actiontype = static_cast<uint32_t>(type),
                                                              .buildingID = building,
                                                              .remaintime = 60})}});
  }
  // Drives a guide that the manager has no goal for, and taps through all its talks and targets.
  void PlayThrough(LC_RecTutorialBase& guide, int steps = 99) {
    guide.ReloadAction();
    guide.Start();
    for (int frame = 0; frame < 99 && guide.Update(now) && guide.pro_ActionIndex() < steps; ++frame)
      Overlay::Find()->pro_NodeEnable() ? Overlay::Find()->OnButtonFocus() : Overlay::Find()->TalkMaskClick();
    guide.End(true);
  }
};

TEST_F(GuidesTest, GoalsChooseTheirGuides) {
  Fill(tables.m_kCSVUnitConfig, {{.ID = 1, .UnitPosType = 1}, {.ID = 2, .UnitPosType = 2}});
  Fill(tables.m_kCSVTechnologyLeveluUp, {{.ID = 70}});
  Fill(tables.m_kCSVTask, {{.ID = 1, .TaskObject = "3 1020000 2 1"},
                           {.ID = 2, .TaskObject = "8 70 1 0"},
                           {.ID = 3, .AchieveType = 43, .TaskObject = "8 0 1 0"},
                           {.ID = 4, .TaskObject = "8 1 1 0"},
                           {.ID = 5, .TaskObject = "8 9 1 0"},
                           {.ID = 6, .AchieveType = 40},
                           {.ID = 7, .TaskObject = "3 x 1 1"},
                           {.ID = 6505001, .TaskObject = "8 1 5 0"}});
  const auto chosen = [&](bool isInstalled) {
    return isInstalled ? guides.ConditionTutorial()->Type() : TT_NONE;
  };
  const std::pair<int32_t, LC_RecTutorialBase::TutorialType> tasks[]{
      {1, TT_UPGRADE_BUILDING}, {1, TT_NONE},    {2, TT_TECH_UPGRADE},
      {3, TT_AIRSHIP_PROGRAM},  {4, TT_RECRUIT}, {5, TT_NONE},
      {6, TT_UNLOCK_LAND},      {7, TT_NONE},    {404, TT_NONE}};
  for (const auto& [task, type] : tasks) EXPECT_EQ(chosen(guides.StartConditionTutorial(task)), type) << task;
  EXPECT_THAT(log, ElementsAre(HasSubstr("A guide is dropped")));

  const std::pair<Goal, LC_RecTutorialBase::TutorialType> missions[]{
      {{.X = 1, .Y = campType, .Z = 1}, TT_CREATE_BUILDING},
      {{.X = 1, .Y = campType, .Z = 2}, TT_UPGRADE_BUILDING},
      {{.X = 1, .Y = campType, .Z = 2, .W = 2}, TT_CREATE_BUILDING},
      {{.X = 5}, TT_CREATE_BUILDING},
      {{.X = 6, .Y = 1}, TT_CREATE_BUILDING},
      {{.X = 6, .Y = 2}, TT_RECRUIT},
      {{.X = 6, .Y = 9}, TT_NONE},
      {{.X = 24}, TT_FIGHT_MONSTER},
      {{.X = 27}, TT_NONE}};
  for (const auto& [goal, type] : missions)
    EXPECT_EQ(chosen(guides.StartMissionConditionTutorial(goal)), type) << goal.X << " " << goal.Y;
}

TEST_F(GuidesTest, LeadsToANewBuilding) {
  const engine::ScrollView& list = GoToCard(mineType);
  EXPECT_EQ(Run("return called").Text(), "1030000");
  EXPECT_FALSE(list.Enabled());
  TapTarget();
  EXPECT_TRUE(list.Enabled());
  Button(confirmation("ConfirmButton"));
  Pass();
  TapTarget();
  EXPECT_THAT(clicked, ElementsAre("BuildButton", "BtnSelf", "ConfirmButton"));
  EXPECT_TRUE(IsOver());

  clicked.clear();
  GoToCard(campType);
  TapTarget();
  EXPECT_THAT(clicked, ElementsAre("BuildButton")) << "he can't pay for it";
  EXPECT_TRUE(IsOver());
}

TEST_F(GuidesTest, AListIsFreeAgainHoweverTheGuideEnds) {
  Fill(tables.m_kCSVTask, {{.ID = 6, .AchieveType = 40}});
  const std::function<void()> ends[]{[] { Overlay::Find()->OnBgButtonClick(); },
                                     [&] { stage.manager.UnLoadUISystem(Overlay::id), app.Step(0); },
                                     [&] { guides.StartConditionTutorial(6); }, [&] { guides.Init(); }};
  for (const auto& end : ends) {
    const engine::ScrollView& list = GoToCard(mineType);
    ASSERT_FALSE(list.Enabled());
    end();
    Pass();
    EXPECT_TRUE(list.Enabled()) << &end - ends;
    EXPECT_TRUE(IsOver()) << &end - ends;
    stage.manager.UnLoadUISystem(buildList.id);
    app.Step(0);
  }
}

TEST_F(GuidesTest, ThePointerFollowsItsTarget) {
  engine::Button& bag = Button(MainButton("BackageButton"));
  bag.Owner()->GetRect()->SetSizeDelta({100, 40});
  Begin({.X = 25});
  bag.GetTransform().SetPosition({30, 70, 0});
  Pass();
  EXPECT_EQ(Part("Pointer").GetTransform().Position(), Vector3(30, 70, 0));
  EXPECT_EQ(Part("Pointer/Target").GetRect()->Size(), Vector2(166, 97));

  bag.Owner()->SetActive(false);
  Pass(9);
  EXPECT_FALSE(Part("Pointer").ActiveSelf());
  bag.Owner()->SetActive(true);
  Pass();
  EXPECT_TRUE(Part("Pointer").ActiveSelf());

  bag.SetEnabled(false);
  TapTarget();
  EXPECT_TRUE(IsOver() && clicked.empty()) << "a button that is switched off";
  app.Step(0);
  Begin({.X = 25});
  stage.manager.LoadUISystem("UI_SYSTEM_OTHER");
  Pass();
  EXPECT_TRUE(IsOver()) << "a screen in front";
  app.Step(0);
  Begin({.X = 4});
  Pass(4);
  EXPECT_FALSE(IsOver());
  Pass(2);
  EXPECT_TRUE(IsOver()) << "a target that never comes";
}

TEST_F(GuidesTest, AnUpgradeLeadsOnToTheFirstMissingBuilding) {
  for (const int32_t type : {campType, baseType}) {
    Begin({.X = 1, .Y = type, .Z = 2});
    EXPECT_EQ(city->GetCurBuildingData()->m_iBuildingTypeID, type);
    Button(RingButton("Upgrade"));
    Pass();
    TapTarget();
    EXPECT_EQ(IsOver(), type == campType);
    stage.manager.UnLoadUISystem(ring.id);
    app.Step(0);
  }
  EXPECT_THAT(Pointed(), EndsWith("UIComponent_BuildResource_New|1030000/GoButton"));
  StartJob(AT_BUILD_LEVELUP, 1);
  Pass();
  EXPECT_TRUE(IsOver());
}

TEST_F(GuidesTest, ResearchNeedsAllItsRequirements) {
  Fill(tables.m_kCSVBuildingConfig,
       {{.ID = laboratory, .MaxLevel = 1, .Width = 3, .Height = 2, .ResName = "Mine"}});
  Receive({{9, laboratory, 40, 40}});
  Give<AS_Research>("as_research", Protocol::ST_ResearchEntryList_PB{
                                       .entryList = {One(Protocol::ST_Research_PB{.rID = 11})}});
  Button(RingButton("Research"));
  for (const char* requirements : {"6 21 1 0|6 11 1 0", "6 11 1 0|3 1070000 1 0"}) {
    Fill(tables.m_kCSVTechnologyLeveluUp,
         {{.ID = 11, .FuncType = 1},
          {.ID = 21, .FuncType = 2},
          {.ID = 3010015, .LabelType = 2, .AssetsRequire = "1 1 0 0", .LevelUpCondition = requirements}});
    LC_DBHelper::Instance()->Init();
    guides.StartConditionTutorial(Goal{.X = 7, .Y = 3010015, .Z = 1});
    Pass();
    EXPECT_EQ(Part("Pointer/Target").GetRect()->Size(), Vector2(150, 100));
    TapTarget();
    for (const Target& target : {RingButton("Research"), ResearchTab(2),
                                 researchTree("Background/MainNode/Development_ResearchNode/Viewport/Content/"
                                              "3010010/UIComponent_ResearchEntry|3010010/MainButton"),
                                 researchDetail("Background/NormalNode/Bottom/UpgradButton")}) {
      if (!Node(target).Get<engine::Button>()) Button(target);
      if (target.screen == researchTree.id) Offer(target.screen, "JumpToTechnology");
      Pass();
      TapTarget();
    }
    EXPECT_TRUE(IsOver());
    stage.manager.UnLoadAllTopUI();
    app.Step(0);
  }
  EXPECT_THAT(clicked, ElementsAre("Btn_Action_Research", "Research_2", "MainButton", "Btn_Action_Research",
                                   "Research_2", "MainButton", "UpgradButton"));
}

TEST_F(GuidesTest, AMissionTutorialRunsItsRowsInTurn) {
  Fill(tables.m_kCSVBeginnerMissionTutorial, {{1, "1|404|2|3|4|5"}, {2, "1|6"}});
  const Target first = mainScreen("First"), second = mainScreen("Second");
  Fill(tables.m_kCSVBeginnerMissionTutorialSection,
       {{.ID = 1, .SectionType = 4, .UIType = mainScreen.id, .TargetNode = first.path},
        {.ID = 2, .SectionType = 16, .UIType = mainScreen.id, .TargetNode = second.path},
        {.ID = 3, .SectionType = 2},
        {.ID = 4, .SectionType = 1, .TalkContent = "5", .TalkModelInfo = nobody},
        {.ID = 5, .SectionType = 15, .UIType = "UI_SYSTEM_BEGINNER_MISSION_TIP_TECH", .OtherParam = "1"},
        {.ID = 6, .SectionType = 1, .TalkContent = "five"}});
  Button(first);
  Button(second);
  Begin({.X = 25});  // leaves the overlay open

  guides.StartMissionTutorial(1);
  Pass();
  TapTarget();
  EXPECT_THAT(clicked, ElementsAre("First"));
  EXPECT_EQ(Part("Pointer/Arrow").Get<engine::Image>()->GetColor().a, 0);
  TapTarget();
  EXPECT_TRUE(Part("Talk").ActiveSelf());
  Overlay::Find()->TalkMaskClick();
  Pass();
  ASSERT_TRUE(IsOpen("UI_SYSTEM_BEGINNER_MISSION_TIP_TECH"));
  Offer("UI_SYSTEM_BEGINNER_MISSION_TIP_TECH", "RefreshUI");
  Pass();
  EXPECT_EQ(Run("return called").Text(), "Completed");
  EXPECT_TRUE(IsOver());

  guides.StartMissionTutorial(2);
  EXPECT_TRUE(IsOver());
  EXPECT_THAT(log.back(), HasSubstr("'five'"));
}

TEST_F(GuidesTest, TheTalkAboutTheNameComesUntilItIsChanged) {
  stage.manager.LoadUISystem("UI_SYSTEM_CHANGENAME");
  Begin({.X = 25});
  for (const auto tap : {&Overlay::OnBgButtonClick, &Overlay::TalkMaskClick}) {
    EXPECT_TRUE(guides.StartChaneName() && guides.StartChaneName());
    Pass();
    ASSERT_TRUE(Part("Talk").ActiveSelf());
    (*Overlay::Find().*tap)();
    Pass();
    EXPECT_TRUE(IsOver());
  }
  Store<AS_UserInfo>()->m_bUseChangeName = true;
  EXPECT_FALSE(guides.StartChaneName());
}

TEST_F(GuidesTest, TheCameraIsPutBackAfterSeveralSpeakers) {
  for (const char* name : {"Ann", "Bob"}) {
    Template(PrefabType::PT_MODEL, name);
    pools.Alloc(PrefabType::PT_MODEL, name, nullptr, false, true);
  }
  engine::Transform& eye = game.m_kUI3DRenderCamera->GetTransform();
  eye.SetLocalPosition({1, 2, 3});
  eye.SetLocalAngles({10, 20, 30});
  game.m_kUI3DRenderNode->SetLocalAngles({0, 180, 0});
  stage.manager.LoadUISystem(Overlay::id);
  std::vector<int32_t> told;
  Overlay::Find()->SetTalkTutorial(
      *LC_StoryTalkSection::ReadTalk("1|2|3", "Dc=Ann|0||0|1|0;Dc=Ann|0||0|1|0;Dc=Bob|0||0|0|0"),
      [&](int32_t line) { told.push_back(line); }, [&] { told.push_back(-1); }, true, false, true);
  LoadModels();
  Overlay::Find()->TalkMaskClick();
  EXPECT_TRUE(Part("Model").ActiveSelf()) << "the same speaker stays";
  Overlay::Find()->TalkMaskClick();
  LoadModels();
  EXPECT_EQ(InUse(PrefabType::PT_MODEL, "Ann"), 0u);
  EXPECT_EQ(InUse(PrefabType::PT_MODEL, "Bob"), 1u);
  EXPECT_EQ(game.m_kUI3DRenderCamera->FieldOfView(), 40);
  Overlay::Find()->TalkMaskClick();
  EXPECT_THAT(told, ElementsAre(1, 2, -1));

  Overlay::Find()->OnBgButtonClick();
  EXPECT_EQ(InUse(PrefabType::PT_MODEL, "Bob"), 0u);
  EXPECT_EQ(eye.LocalPosition(), Vector3(1, 2, 3));
  EXPECT_NEAR(eye.LocalAngles().z, 30, 0.01);
  app.Step(0);
  EXPECT_FALSE(eye.Owner()->ActiveSelf()) << "nobody is left to be drawn";
  EXPECT_NEAR(game.m_kUI3DRenderNode->LocalAngles().y, 180, 0.01) << "as a screen has turned its model";
}

TEST_F(GuidesTest, TheNewLevelIsToldOnceAfterTheGuide) {
  constexpr char notice[] = "UI_SYSTEM_COMMANDERLEVELUP_NOTICE";
  Run("lua_UT_Helper = {CreateCommanderLevelUpTable = function(from, to) called = from .. ' ' .. to return "
      "{} end}"
      "LC_RecTutorialManager.Instance:NeedShowLevelUpUIWhenAfterFree(2, 4)");
  Begin({.X = 25});
  EXPECT_FALSE(IsOpen(notice));
  Run("LC_RecTutorialManager.Instance:ForceEndTutorial(true)");
  Pass();
  EXPECT_EQ(Run("return called").Text(), "2 4");
  stage.manager.UnLoadUISystem(notice);
  Pass();
  EXPECT_FALSE(IsOpen(notice));
}

TEST_F(GuidesTest, ScriptsGiveGoalsAndThePreparedGuides) {
  EXPECT_TRUE(Run(R"(local guides = LC_RecTutorialManager.Instance
    guides.m_kRecTaskTutorialMap = guides.m_kRecTaskTutorialMap
    return guides:StartMissionConditionTutorial(UT_Helper.ParseVectorInt4Parameter("25 0 0 1"))
      and guides:StartChaneName() and guides.m_kRecTaskTutorialMap[107].pro_StartState)")
                  .Flag());
}

TEST_F(GuidesTest, IntroductionsAreCountedByTheServer) {
  AS_BeginnerTutorial& firsts = *Store<AS_BeginnerTutorial>();
  firsts.m_bFirstEnterTech = firsts.m_bNeedShowFirstEnterBigMapInterduce =
      firsts.m_bNeedShowFirstGetLeagueBoxInterduce = true;
  Answer("addfirsttutorialtimes", 1);
  Button(ResearchTab(1));

  LC_RecTutorial_FirstTech technology;
  PlayThrough(technology, 2);
  EXPECT_TRUE(technology.CanStart()) << "it was cut short";
  PlayThrough(technology);
  EXPECT_FALSE(technology.CanStart());
  LC_RecTutorial_FirstEnterBigMap map;
  PlayThrough(map);
  EXPECT_FALSE(map.CanStart());

  LC_RecTutorial_LeagueBox box;
  EXPECT_FALSE(box.CanStart());
  Give<AS_LeagueBox>("as_leaguebox", Protocol::ST_Asset_LeagueBox_PB{
                                         .ownerBoxes = {One(Protocol::ST_LeagueBox_Item_PB{.id = 1})}});
  EXPECT_TRUE(box.CanStart());
  PlayThrough(box, 1);
  EXPECT_THAT(Exchange("addfirsttutorialtimes", 3),
              testing::UnorderedElementsAre(HasSubstr("tutorialtype=108"), HasSubstr("tutorialtype=110"),
                                            HasSubstr("tutorialtype=111")));
  EXPECT_FALSE(LC_RecTutorial_SevenDayChallenge().CanStart());
  EXPECT_FALSE(LC_RecTutorial_ArmCure().CanStart());
}

TEST_F(GuidesTest, TheAlliancesIntroductionCirclesItsButtonsAndEndsInTheChat) {
  for (const char* path :
       {"ChoseNode/MemberBtn", "ChoseNode/ManageBtn", "MainNode/Scroll View/Viewport/Content/LeagueShop_7"})
    Node(league(std::string("Background/") + path)).GetRect()->SetSizeDelta({100, 40});
  LC_RecTutorial_LeagueJoin guide;
  PlayThrough(guide, 3);
  EXPECT_FALSE(IsOpen("UI_SYSTEM_CHAT"));
  PlayThrough(guide);
  EXPECT_TRUE(IsOpen("UI_SYSTEM_CHAT"));

  stage.manager.LoadUISystem(Overlay::id);
  Overlay::Find()->SetIntroduceCircle(Node(league("Background/ChoseNode/MemberBtn")),
                                      LC_RecTutorialDefine::CirclePositionType::CPT_ARMCURE_UNITLIST);
  EXPECT_EQ(Part("Circle").GetRect()->Size(), Vector2(130, 80));
  EXPECT_EQ(Part("Circle").GetTransform().Position().y,
            Part("Introduce/MemberBtn(Clone)").GetTransform().Position().y + 20);
}

}  // namespace
