// A new player is taken by the hand: the forced tutorials, the chapter of missions, and the way to the world.
#include "walks/BeginnerWalk.h"

#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/core/Clock.h"
#include "protocol/Task.h"
#include "render/camera/CA_Controller_Base.h"
#include "stores/economy/AS_Item.h"
#include "stores/world/AS_Radar.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "world/data/LC_WorldManager.h"

using engine::Vector2;

void BeginnerWalk::SkipFirstSteps() {
  OnServer([](Account& account) {
    account.Set("as_beginner_tutorial",
                Protocol::ST_BeginnerTutorialAsset_PB{.FinishedTutorialList = {1001, 1018}});
  });
}

void BeginnerWalk::BeginChapter(uint32_t id) {
  OnServer([id](Account& account) {
    const auto progress = account.Get<Protocol::ST_Asset_Chapters_PB>("as_userchapters");
    while (progress->curChapter < id) {
      Protocol::ST_ChapterInfo_PB next{.chapterID = ++progress->curChapter};
      for (uint32_t i = 1; i <= 3; ++i)
        next.tasks.push_back(std::make_shared<Protocol::ST_ChapterTask_PB>(
            Protocol::ST_ChapterTask_PB{10 * next.chapterID + i}));
      progress->chapters.push_back(std::make_shared<Protocol::ST_ChapterInfo_PB>(std::move(next)));
    }
    account.Set("as_userchapters", *progress);
  });
}

bool BeginnerWalk::CanMoveCamera() {
  return GameMain::Instance()->GetMainCameraCtrl()->CanMove();
}

namespace {

constexpr const char* missions = "UI_SYSTEM_BEGINNER_MISSION";
constexpr const char* ring = "UI_SYSTEM_BUILDING_ACTION_LIST";

TEST_F(BeginnerWalk, Tutorial) {
  LogIn();
  const float start = engine::Clock::Now();
  See("Welcome to the valley");
  EXPECT_FALSE(Pv_SceneLoader::IsSceneDark());
  See({talk, "Next"});
  Picture("welcome", 0);
  EXPECT_FALSE(CanMoveCamera());
  Tap({talk, "Next"});
  Picture("typing", 0.8f);
  Tap({talk, "Next"});

  See("Tap the radar");
  Picture("radar");
  Tap({overlay, "Target"});
  See("All guns to the wall");
  Picture("battle", 2);
  Tap({talk, "Skip"});
  Tap({battle, "Leave"});

  See("They will be back");
  Picture("supplies", 3);
  Tap({talk, "Next"});
  Picture("shine", 1.2f);
  See("This is your main base");
  Picture("main-base");
  EXPECT_NE(Target(mainScreen, "BuildButton").Find()->coveredBy, "");
  EXPECT_FALSE(CanMoveCamera());
  Tap({overlay, "Target"});
  See({ring, "Btn_Action_Info"});
  Picture("button", 1);
  Tap({overlay, "Target"});
  SeeScreen("UI_SYSTEM_BUILDING_INFO");
  Picture("details", 1);
  Tap({overlay, "Target"});
  SeeNoScreen(overlay);
  EXPECT_TRUE(CanMoveCamera());
  EXPECT_LT(engine::Clock::Now() - start, 90);
  EXPECT_FALSE(Store<AS_Radar>()->HaveRadarAttackList());

  Picture("first-steps");
  Tap({chapterEnd, "Mask"});
  SeeText({chapterStart, "Name"}, "A new city");
  Picture("chapter");
  Tap({chapterStart, "Mask"});
  See({guide, "TalkModel"});
  Skip(20);
  Picture("adviser");
  Tap({guide, "Talk"});
  Tap(Vector2{0.5f, 0.11f});  // once more: the chat lies there now
  See({guide, "Arrow"});
  Picture("to-missions");
  Tap({guide, "Target"});
  SeeScreen(missions);
  Picture("missions");

  TapTwice({missions, "Mission11/Go"});  // which doesn't end the guide
  for (const char* screen : {mainScreen, "UI_SYSTEM_FREE_STYLE_BUILD", "UI_SYSTEM_BUILDING_CONFIRM"}) {
    SeeScreen(screen);
    Pass(1);
    Tap({guide, "Target"});
  }
  SeeNoScreen(guide);
  Tap({mainScreen, "MissionButton"});
  Tap({missions, "Mission12/Go"});
  See({ring, "Btn_Action_Upgrade"});
  Picture("upgrade", 1);
  Tap({guide, "Target"});
  ConfirmOrder();
  Tap({mainScreen, "MissionButton"});
  Tap({missions, "Mission13/Go"});
  Pass(1);
  Tap(Vector2{0.5f, 0.5f});
  SeeNoScreen(guide);

  Tap({mainScreen, "BackageButton"});
  Tap({"UI_SYSTEM_BACKPACK", "Use"});
  Tap({"UI_SYSTEM_BACKPACK", "Close"});
  Skip(35);
  SeeText({mainScreen, "MissionButton/Badge"}, "4");
  Picture("done");
  const auto speedUps = Store<AS_Item>()->GetItemCount(5210002);
  Tap({mainScreen, "MissionButton"});
  Picture("collect");
  Tap({missions, "Collect"});
  Picture("chapter-done");
  Tap({chapterEnd, "Mask"});
  Picture("rewards");
  Tap({mainScreen, "MissionButton"});  // before the chapter is announced, whose guide would lead there
  Picture("to-the-bag", 1);
  SeeText({chapterStart, "Name"}, "Good neighbours");
  Tap({chapterStart, "Mask"});
  Pass(1);
  SeeNo({guide, "Target"}, 0);
  SeeText({missions, "Title"}, "Good neighbours");
  Back();
  EXPECT_EQ(Store<AS_Item>()->GetItemCount(5210002), speedUps + 1);
  EXPECT_THAT(TakeRequestPaths(), testing::Contains("/addfirsttutorialtimes"));

  Restart();
  Pass(3);
  EXPECT_FALSE(LC_BeginnerTutorialManager::Instance()->InTutorial());
}

TEST_F(BeginnerWalk, LaterMissions) {
  const struct {
    uint32_t chapter;
    const char *mission, *screen;
  } all[] = {{2, "Mission21/Go", "UI_SYSTEM_LEAGUE_HELP"},
             {2, "Mission22/Go", "UI_SYSTEM_CHAT"},
             {2, "Mission23/Go", "UI_SYSTEM_STATUE"},
             {3, "Mission32/Go", "UI_SYSTEM_PUSHMAP_MAIN"},
             {3, "Mission33/Go", "UI_SYSTEM_NEWDRAWCARD"}};
  SkipFirstSteps();
  LogIn();
  for (const auto& [chapter, mission, screen] : all) {
    SCOPED_TRACE(mission);
    BeginChapter(chapter);
    Pass(3);
    Tap({mainScreen, "MissionButton"});
    Tap({missions, mission});
    See({guide, "Target"});
    Picture(engine::LowerCase(mission).substr(0, 9), 1);
    Tap({guide, "Target"});
    SeeScreen(screen);
    Tap({screen, "Close"});
    SeeNoScreen(screen);
  }
}

TEST_F(BeginnerWalk, TutorialName) {
  constexpr const char* rename = "UI_SYSTEM_CHANGENAME";
  SkipFirstSteps();
  LogIn();
  BeginChapter(3);
  Pass(3);
  const auto city = LC_SceneManager::Instance()->GetMainCity();
  city->OnTapSelectable(city->GetBuildingBaseByType(1020000).at(0));
  Pass(1);
  GameMain::Instance()->GetMainCameraCtrl()->LookAt({90, 0, 60}, true);  // the building is low in the view
  Pass(0.5f);
  Picture("menu");
  EXPECT_GT(See({ring, "Background"})->GetRect()->Corners()[0].y,
            See({mainScreen, "MissionButton"})->GetRect()->Corners()[1].y);
  Tap({mainScreen, "MissionButton"});
  Tap({missions, "Mission31/Go"});
  Tap({guide, "Target"});
  See({guide, "TalkModel"});
  Skip(20);
  Picture("talk");
  Tap({guide, "Talk"});
  Type({rename, "NameField"}, "Commander One");
  Picture("name");
  LC_WorldManager::Instance()->SetSelectServer(2);  // as who has looked at another one on the way
  Tap({rename, "Confirm"});
  WaitUntil([] { return bool(LC_SceneManager::Instance()->GetScene(SceneType::ST_WORLD)); });
  EXPECT_TRUE(LC_WorldManager::Instance()->IsInMyServer());
  SeeText({mainScreen, "Player/Name"}, "Commander One");
  SeeNo({mainScreen, "MissionButton"}, 0);
  Pass(3);
  Picture("monster");
  Tap({Vector2{0.5f, 0.5f}});
  SeeScreen("UI_SYSTEM_CUTSCENE_WINDOW_MONSTER");
}

}  // namespace
