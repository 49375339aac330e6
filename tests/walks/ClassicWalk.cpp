// The classic battle. Before its screen's script has the groups fight, the walk lets them march.
#include "app/scenes/LC_SceneManager.h"
#include "battle/classic/groups/GroupPanels.h"
#include "battle/classic/groups/LC_BattleGroup.h"
#include "battle/classic/prototypes/TestBehaviours.h"
#include "battle/classic/prototypes/Vehicles.h"
#include "battle/classic/scenes/LC_BattleManager.h"
#include "battle/classic/scenes/LC_RTSBattleManager.h"
#include "battle/classic/units/LC_BattleUnitBase.h"
#include "engine/ai/GuidedMissile.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Atmosphere.h"
#include "engine/graphics/Camera.h"
#include "engine/models/BakedClipPlayer.h"
#include "engine/ui/widgets/Button.h"
#include "stores/social/AS_Mail.h"
#include "ui/core/UI_Manager.h"
#include "walks/Walk.h"

namespace {

using engine::Ref;
using engine::Scenes;
using engine::Vector2;
using engine::Vector3;

constexpr const char* campaign = "UI_SYSTEM_PUSHMAP_MAIN";
constexpr const char* drill = "UI_SYSTEM_BattleRts";
constexpr int32_t planes = 3, firstTrap = 4;  // the ids of groups

bool IsIn(SceneType scene) {
  return LC_SceneManager::Instance()->GetCurrentShowSceneType() == scene;
}
bool IsInCity() {
  return IsIn(SceneType::ST_MAIN_CITY);
}
LC_BattleGroup& Group(bool defends, int32_t id) {
  return *ClassicBattleScene::Shown()->GetBattleGroup(defends, id);
}
void Order(LC_BattleGroup& group, CommandBase&& command) {
  group.Execute(command);
}
Vector3 PlaceOf(std::string_view object) {
  return Scenes::FindObject(object)->GetTransform().Position();
}

std::vector<Vector3> PlacesOfOwn(std::initializer_list<int32_t> groups) {
  std::vector<Vector3> places;
  for (const int32_t id : groups)
    for (const auto& model : Group(false, id).mModelList) places.push_back(model->GetTransform().Position());
  return places;
}

bool IsAnyPlaying(const std::string& animation) {
  return std::ranges::any_of(Scenes::FindAll<engine::BakedClipPlayer>(),
                             [&](const auto& figure) { return figure->CurrentClip().ends_with(animation); });
}

bool IsAnyShotHeard() {
  return std::ranges::any_of(Scenes::FindAll<engine::AudioSource>(),
                             [](const auto& source) { return source->IsSpatial() && source->IsPlaying(); });
}

TEST_F(Walk, Classic) {
  engine::Random::Seed(1);  // who fires at whom
  LogIn();
  Tap({mainScreen, "Campaign"});
  See("Toll gate");
  Picture("stages", 2);
  Tap({campaign, "Stage1001/Drill"});
  See({drill, "Play"});
  const std::string header = TextOf({drill, "Header"});
  EXPECT_THAT(header, testing::HasSubstr("Force"));
  EXPECT_EQ(Group(true, firstTrap).mModelList.size(), 2u);
  Picture("formation", 2);

  const engine::Transform& camera = LC_RTSBattleManager::Instance()->RTSCamera->GetTransform();
  const Vector3 overview = camera.Position();
  constexpr const char* window = "UI_SYSTEM_BACKPACK";
  UI_Manager::Instance()->LoadUISystem(window);
  DragBy({window, "Items"}, {0, 0.1f});
  engine::Input::Current().TurnWheel({0, 3});
  Pass(2);
  UI_Manager::Instance()->UnLoadUISystem(window);
  EXPECT_LT(Distance(camera.Position(), overview), 0.01f);

  DragBy(Vector2{0.5f, 0.45f}, {0, 0.06f});
  engine::Input::Current().TurnWheel({0, 3});
  Pass(2);
  EXPECT_LT(camera.Position().y, overview.y - 20);

  for (const auto& [id, x] : {std::pair(0, -6.0f), {1, 0.0f}, {2, 9.0f}, {planes, 12.0f}})
    Order(Group(false, id), MoveCommand({x, 0, 3}));
  const Ref<engine::SceneObject> rock = Scenes::FindObject("Obstacles/Rock");
  const auto march = [&](float seconds) {
    for (; seconds > 0; seconds -= frameTime) {
      Step();
      const std::vector<Vector3> places = PlacesOfOwn({0, 1, 2});
      for (const Vector3& place : places) {
        const Vector3 onRock = rock->GetTransform().ToLocal(place);
        ASSERT_TRUE(std::abs(onRock.x) > 4.5f || std::abs(onRock.z) > 2.5f);
        for (const Vector3& other : places) ASSERT_TRUE(&other == &place || Distance(place, other) > 1.5f);
      }
    }
  };
  march(1.2f);
  Tap({drill, "Pause"});
  const std::vector<Vector3> paused = PlacesOfOwn({0, 1, 2, planes});
  TakeRequests();
  Picture("around-the-rock", 3);
  EXPECT_EQ(PlacesOfOwn({0, 1, 2, planes}), paused);
  EXPECT_THAT(TakeRequestPaths(), testing::Contains("/getdirtydata")) << "only the battle pauses";
  Tap("Go on");
  march(5);
  for (const Vector3& place : PlacesOfOwn({0, 1, 2, planes})) EXPECT_GT(place.z, -8);
  for (const int32_t id : {0, 1, 2}) Order(Group(false, id), IdleCommand());
  Pass(0.5f);
  const std::vector<Vector3> halted = PlacesOfOwn({0, 1, 2});
  DragBy(Vector2{0.5f, 0.6f}, {0, -0.2f});
  Picture("halt", 1);
  for (size_t i = 0; i < halted.size(); ++i) EXPECT_LT(Distance(PlacesOfOwn({0, 1, 2})[i], halted[i]), 0.3f);

  Tap({drill, "Play"});
  See({drill, "Left/UI_BattleGroupInfoBule|"});
  WaitUntil([] { return Scenes::FindFirst<LC_BattleGroupFloatText>() && IsAnyPlaying("_die"); });
  EXPECT_TRUE(IsAnyShotHeard());
  Picture("fight", 0.35f);
  WaitUntil([] { return Group(true, 1).CurrentUnitNum() < Group(true, 1).GetGroupTotal() / 2; }, 60);
  Picture("losses");
  Tap({drill, "Speed"});
  EXPECT_EQ(engine::Clock::Scale(), 2);
  See("Victory");
  EXPECT_NE(TextOf({drill, "Header"}), header);
  Picture("end", 1.5f);
  for (const char* button : {"Pause", "Speed"})
    EXPECT_FALSE(See({drill, button})->Get<engine::Button>()->Interactable());

  Tap({drill, "Leave"});
  SeeScreen(campaign);
  EXPECT_EQ(engine::Clock::Scale(), 1);
  Picture("chapters", 1);
  Tap({campaign, "Stage1001/Drill"});
  See({drill, "Play"});
  EXPECT_EQ(TextOf({drill, "Header"}), header);
  Back();
  Tap({campaign, "Close"});
  WaitUntil(IsInCity);
}

TEST_F(Walk, ClassicReplay) {
  LogIn();
  Tap("Letters");
  Tap("The mill was attacked");  // which isn't the first one
  for (const bool isCached : {true, false}) {
    Pass(3);
    if (!isCached) Store<AS_Mail>()->m_kMailData.Clear();
    TakeRequests();
    TapLink("both armies", 1);
    See("against Grim");
    EXPECT_EQ(std::ranges::count(TakeRequestPaths(), "/getmaildetail"), isCached ? 0 : 1);
    EXPECT_EQ(Scenes::FindAll<LC_BattleGroupInfo>().size(), 8u);
    EXPECT_EQ(Group(true, 1).mModelList.size(), 12u) << "the raiders";
    if (isCached) Picture("armies", 2);
    Back();
    See("Leave the game?");
    EXPECT_NE(Target("Leave").Find()->coveredBy, "") << "the scene's screen lies below";
    Tap({"UI_SYSTEM_COMMON_TIPS_CSHARPE", "No"});
    Tap("Leave");
    WaitUntil(IsInCity);
    SeeText({"UI_SYSTEM_LETTERS", "Page/Subject"}, "The mill was attacked");
  }
}

TEST_F(Walk, ClassicTestGround) {
  ExpectError("Not Have battleinfo");  // the scene asks for the report of no letter
  LogIn();
  Console("ft");
  Tap("Leave");
  WaitUntil(IsInCity);
  Console("testground");
  See("Right click");
  WaitUntil([] {
    const auto blast = Scenes::FindObject("TestBlast(Clone)");
    return blast && Distance(blast->GetTransform().Position(), PlaceOf("Enemy")) < 2;
  });
  EXPECT_LT(Distance(PlaceOf("Hunter"), PlaceOf("Enemy")), 8.5f);
  Picture("hunter", 0.2f);
  WaitUntil([] { return IsAnyPlaying("_attack"); });

  const Vector3 goal(2, 0, -10);
  engine::Input& input = engine::Input::Current();
  input.Move(Vector2(engine::Camera::Main()->WorldToScreen(goal)));
  input.PressButton(1);
  input.ReleaseButton(1);
  Picture("driving", 1.3f);
  Pass(3);
  for (const char* vehicle : {"Laser", "Launcher", "Buggy"})
    EXPECT_LT(Distance(PlaceOf(vehicle), goal), 5.5f);

  PressKey(engine::Key::Space);
  EXPECT_EQ(Scenes::FindFirst<SpawnTest>()->entityManager().Count(), 2000u);
  EXPECT_EQ(Scenes::FindAll<engine::GuidedMissile>().size(), 3u);
  Picture("missiles", 1.5f);
  WaitUntil([] { return !Scenes::FindFirst<engine::GuidedMissile>(); }, 3);
  Tap("Leave");
  WaitUntil(IsInCity);
  Tap({mainScreen, "Campaign"});
  EXPECT_EQ(engine::Clock::TargetRate(), 35);
  EXPECT_EQ(engine::Atmosphere::Current().shadowDistance, 150);
  Tap({campaign, "Stage1001/Drill"});
  See({drill, "Play"});
}

}  // namespace
