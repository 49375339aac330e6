// The shows: the opening one, those of the world map and of the card pool; and the map of chapters.
#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/codecs/Text.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/models/BakedClipPlayer.h"
#include "engine/ui/widgets/Button.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "protocol/Item.h"
#include "render/camera/CA_Controller_Base.h"
#include "tutorial/chapter/CA_Controller_Chapter.h"
#include "tutorial/story/CutScenes.h"
#include "walks/WorldMapWalk.h"

namespace {

using engine::Scenes;
using engine::Vector2;
using engine::Vector3;
using testing::ElementsAre;

// Both tests of the opening show look for this screen.
constexpr const char* talk = "UI_SYSTEM_STORY_TALK_CUTSCENE";

struct StoryWalk : WorldMapWalk {
  // The telemetry address has to point at the test's own server before the show opens, so that the
  // show's events are among the requests which FinishInTheCity takes.
  void StartOpeningShow() {
    LogIn();
    UT_ReportManagerImpl::Instance()->m_kDataPostUrl =
        engine::Concat("http://127.0.0.1:", Server().Port(), "/funnel");
    Console("ui UI_SYSTEM_VIDEO_PLAYER");
    WaitUntil([] { return bool(Scenes::FindFirst<LC_CutScene_TimeLine>()); });
  }
  // What the telemetry has heard of timelines.
  std::multiset<std::string> FinishInTheCity() {
    // SeeNoScreen alone could pass before the login screen has come up, so its coming is awaited
    // first.
    SeeScreen("UI_SYSTEM_LOGIN");
    SeeNoScreen("UI_SYSTEM_LOGIN");
    Tap({mainScreen, "BackageButton"});
    Tap({"UI_SYSTEM_BACKPACK", "Close"});
    Picture("city");
    EXPECT_FALSE(Scenes::FindFirst<LC_CutScene_TimeLine>());
    EXPECT_EQ(std::ranges::count(Scenes::All(), "MainCity_02", &engine::Scene::Name), 1);
    // The multiset ignores the order of arrival but keeps duplicates, so an event sent twice fails
    // the test. It sorts as text, which puts "12 End_TimeLine" before "6 Begin_TimeLine".
    std::multiset<std::string> events;
    for (const Request& request : TakeRequests())
      if (const std::string tag = FieldOf(request.fields, "tagname"); tag.find("TimeLine") != tag.npos)
        events.insert(FieldOf(request.fields, "event") + " " + tag);
    return events;
  }
};

TEST_F(StoryWalk, OpeningShow) {
  StartOpeningShow();
  Picture("flight", 1.5f);
  // A point given as a fraction has no object and never counts as covered, so the press goes to
  // whatever lies there.
  Tap(Vector2{0.5f, 0.7f});
  See({talk, "Next"});
  Picture("talk");
  Tap({talk, "Next"});
  TapTwice({talk, "Words"});  // completes the line, and leaves it there to be read
  Tap({talk, "Next"});
  Picture("march", 2.5f);
  EXPECT_EQ(Scenes::FindObject("Troops/Unit1")->Get<engine::BakedClipPlayer>()->CurrentClip(), "run");
  EXPECT_THAT(FinishInTheCity(), ElementsAre("12 End_TimeLine", "6 Begin_TimeLine"));
}

TEST_F(StoryWalk, OpeningShowSkipped) {
  StartOpeningShow();
  SeeScreen(talk);
  Tap(Vector2{0.5f, 0.7f});
  Tap({"Buttons", "Skip"});
  SeeNoScreen(talk);
  EXPECT_THAT(FinishInTheCity(), ElementsAre("12 End_TimeLineBySkip", "6 Begin_TimeLine", "9 Skip_TimeLine"));
}

TEST_F(StoryWalk, CutScenes) {
  constexpr const char* window = "UI_SYSTEM_CUTSCENE_WINDOW_MINE";
  LogIn();
  EnterWorld();
  const auto mine = EntryOf(metalMine);
  TapEntry(mine);
  // Remembered before leaving the film, which has to give back this view to within one unit.
  const Vector3 view = MiddleOfView();
  See({window, "Film"});
  Picture("mine", 2.5f);
  Tap({window, "Go"});
  EXPECT_FALSE(Scenes::FindFirst<LC_CutScene_TimeLine>());
  EXPECT_LT(Distance(MiddleOfView(), view), 1);
  TapEntry(mine);
  CloseMenu();

  for (const std::string subject : {"MONSTER", "CITY", "PLAYER"}) {
    Console("cs " + subject);
    See({"UI_SYSTEM_CUTSCENE_WINDOW", "Film"});
    Picture(engine::LowerCase(subject), 2.9f);
    Back();
  }
}

TEST_F(StoryWalk, CardShow) {
  constexpr const char *pools = "UI_SYSTEM_NEWDRAWCARD", *result = "UI_SYSTEM_NEWDRAWCARD_ITEMSHOW";
  // The account is changed before the login, so the client starts with ten of each item in the
  // pack.
  OnServer([](Account& account) {
    const auto bag = account.Get<Protocol::ST_Asset_ItemPack_PB>("as_itempack");
    for (const auto& badges : bag->itemList) badges->itemNum = 10;
    account.Set("as_itempack", *bag);
  });
  LogIn();
  const auto city = LC_SceneManager::Instance()->GetMainCity();
  city->LookAtBuilding(city->GetBuildingBaseByType(1350000).at(0)->BuildingID());
  Tap({"Low", "Buttons/CardPool"});
  Picture("robot", 1.2f);
  Pass(2);
  // After the 1.2 seconds of the picture and 2 more the sequence still plays; it has to last until
  // a draw is chosen.
  EXPECT_TRUE(Scenes::FindObject("Wait")->Get<engine::Sequence>()->IsPlaying());
  // Click calls the buttons directly, without the frames that Tap lets pass, so the second choice
  // follows right upon the first. Boran is expected now, and Mira only at the next draw.
  for (const char* button : {"Normal", "High"}) See({pools, button})->Get<engine::Button>()->Click();
  WaitUntil([] { return !Scenes::FindObject("Wait")->Get<engine::Sequence>()->IsPlaying(); });
  Picture("card", 1.3f);
  Picture("reveal", 1.1f);
  SeeText({result, "Name"}, "Boran");
  Picture("hero");
  Tap({result, "Done"});
  SeeText({pools, "Normal/Label"}, "Boran is with you");
  Tap({pools, "High"});
  SeeText({result, "Name"}, "Mira");
  Picture("second-hero");
  Tap({result, "Done"});
  Picture("all-here", 1);
  Tap({pools, "Close"});
  See({mainScreen, "Metal"});
  EXPECT_FALSE(Scenes::FindObject("Dais"));
}

TEST_F(StoryWalk, Chapters) {
  constexpr const char* campaign = "UI_SYSTEM_PUSHMAP_MAIN";
  // Gives the sprite names of the three signs in the order of the chapters. The signs have to
  // exist already, so it is called only after the map has been seen.
  const auto signs = [] {
    std::vector<std::string> names;
    for (const char* chapter : {"Chapter1", "Chapter2", "Chapter3"})
      names.push_back(Scenes::FindObject(engine::Concat(chapter, "/Sign/Background"))
                          ->Get<engine::SpriteRenderer>()
                          ->GetSprite()
                          ->Name());
    return names;
  };
  const auto lookedAt = [] { return GameMain::Instance()->GetChapterCameraController()->GetLookAtPoint(); };
  // The two points are about 15 units apart (8 in x and 13 in z), so a view within 2 units of one
  // can't pass for the other.
  const Vector3 gate(-4, 0, 0), bridge(4, 0, 13);
  LogIn();
  Tap({mainScreen, "Campaign"});
  See("Toll gate");
  Picture("first", 2);
  EXPECT_THAT(signs(), ElementsAre("BG_R", "BG_LOCK", "BG_LOCK"));
  EXPECT_LT(Distance(lookedAt(), gate), 2);

  DragBy(Vector2{0.7f, 0.8f}, {-0.2f, -0.2f});
  EXPECT_GT(Distance(lookedAt(), gate), 6);
  Picture("dragged");
  Tap(bridge);
  See("Win the chapter before");
  Picture("locked", 1);
  EXPECT_LT(Distance(lookedAt(), bridge), 2);
  // Brings the gate back into view: a point of the world can only be tapped while the main camera
  // shows it.
  DragBy(Vector2{0.4f, 0.4f}, {0.4f, 0.3f});
  Tap(gate);

  Tap({campaign, "Stage1001/Fight"});
  Tap({"UI_SYSTEM_BattleECS", "Speed"});
  Tap({"UI_SYSTEM_BattleECS", "Speed"});
  Tap({"UI_SYSTEM_PUSHMAP_RESULT", "Leave"});
  See({campaign, "Box"});
  Picture("won", 1.5f);
  // The victory turns the first sign from BG_R to BG_G and the second from BG_LOCK to BG_R; the
  // third stays as it was.
  EXPECT_THAT(signs(), ElementsAre("BG_G", "BG_R", "BG_LOCK"));
  // The 0 leaves the main screen no time to go away: it has to be hidden already.
  SeeNo({mainScreen, "Metal"}, 0);
  EXPECT_TRUE(Scenes::FindObject("Chapter1/Sign/Reminder"));
  Tap({campaign, "Box"});
  WaitUntil([] { return !Scenes::FindObject("Chapter1/Sign/Reminder"); });

  Tap({campaign, "Close"});
  Tap({mainScreen, "Campaign"});
  See({campaign, "Stage1002/Fight"});
  Picture("second", 2.5f);
}

}  // namespace
