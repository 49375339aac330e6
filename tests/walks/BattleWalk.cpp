// Replayed battles: a stage of the campaign, a letter's fight at the wall, the tutorial's and a developer's.
#include "app/GameMain.h"
#include "app/device/UT_PerformanceSettings.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "battle/replay/BattleFlags.h"
#include "battle/replay/camera/CameraController_Battle_2.h"
#include "battle/replay/data/ECSBattleData.h"
#include "battle/replay/heroes/ECSBattleSkillManager.h"
#include "battle/replay/records/BulletRecords.h"
#include "battle/replay/records/TrapRecords.h"
#include "battle/replay/records/UnitRecords.h"
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/world/BattleController.h"
#include "engine/graphics/Screen.h"
#include "engine/timeline/ActorEvents.h"
#include "stores/economy/AS_Resource.h"
#include "walks/Walk.h"

namespace {

constexpr const char* campaign = "UI_SYSTEM_PUSHMAP_MAIN";
constexpr const char* battle = "UI_SYSTEM_BattleECS";
constexpr const char* stageResult = "UI_SYSTEM_PUSHMAP_RESULT";
constexpr const char* talk = "UI_SYSTEM_STORY_TALK";

template <class... R>
size_t Count() {
  return BattleController::Instance()->entityManager->Select(engine::KindsOf<R...>()).size();
}
bool IsOnField() {
  return Count<Unit_Filter>() > 0 && !LC_SceneManager::Instance()->IsMapLoading();
}
bool IsInCity() {
  return LC_SceneManager::Instance()->GetCurrentShowSceneType() == SceneType::ST_MAIN_CITY;
}
bool IsFiring() {
  return Count<BulletComponent>() > 20;
}
bool ShowsSkill() {
  return ECSBattleSkillManager::Instance()->Current_Effect_Num > 0;
}

TEST_F(Walk, Battle) {
  LogIn();
  const uint64_t metal = Store<AS_Resource>()->GetCash(1);
  Tap({mainScreen, "Campaign"});
  See("Toll gate");
  Picture("campaign");
  Tap({campaign, "Stage1001/Fight"});
  WaitUntil(IsOnField);
  const size_t wholeArmies = Count<Unit_Filter>();
  const std::string start = TextOf({battle, "Top"});
  Picture("armies", 1.5f);

  WaitUntil([] { return BattleFlags::Instance()->simulateState != SimulateState::WaitForBattleBegin; });
  WaitUntil(IsFiring);
  Picture("fire", 0);
  See("Barrage");
  WaitUntil(ShowsSkill);
  Picture("skill", 0.9f);

  const engine::Vector3 direction = BattleController::Instance()->BattleCamera()->anchorDirection;
  DragBy(engine::Vector2{0.8f, 0.4f}, {-0.45f, 0.08f});
  EXPECT_GT(Distance(BattleController::Instance()->BattleCamera()->anchorDirection, direction), 0.3f);
  Pinch(engine::Vector2{0.5f, 0.5f}, 400);
  Picture("turned-view");
  See("Missile salvo");
  Picture("missiles", 0.6f);

  SeeText({stageResult, "Title"}, "Victory");
  SeeText({stageResult, "Rewards"}, "+200");
  SeeNo({battle, "Buttons"}, 0);
  Picture("result", 1.5f);
  const engine::Vector3 view = BattleController::Instance()->BattleCamera()->TargetPosition();
  DragBy({stageResult, "Title"}, {-0.3f, 0});
  engine::Input::Current().TurnWheel({0, 3});
  Pass(0.5f);
  EXPECT_EQ(BattleController::Instance()->BattleCamera()->TargetPosition(), view);
  const std::string end = TextOf({battle, "Top"});
  const size_t survivors = Count<Unit_Filter>();
  EXPECT_LT(survivors, wholeArmies / 2);

  Tap({stageResult, "Again"});
  EXPECT_EQ(Count<Unit_Filter>(), wholeArmies);
  EXPECT_EQ(TextOf({battle, "Top"}), start);
  Tap({battle, "Speed"});
  See("Speed ×2");
  Tap({battle, "Speed"});
  See({stageResult, "Title"}, 8);
  Pass(2);
  EXPECT_EQ(TextOf({battle, "Top"}), end);
  EXPECT_EQ(Count<Unit_Filter>(), survivors);

  Tap({stageResult, "Leave"});
  See({campaign, "Stage1001/Star3/Won"});
  Tap({campaign, "Close"});
  WaitUntil(IsInCity);
  EXPECT_GE(Store<AS_Resource>()->GetCash(1), metal + 200);
  See({mainScreen, "Metal"});
  Picture("city", 1.5f);
}

TEST_F(Walk, BattleTurnedOnAWeakDevice) {
  LogIn();
  EXPECT_TRUE(BattleController::IsUseHighQualtiy());
  UT_PerformanceSettings::Instance()->ChangeQualitySetting(UT_Helper::LOW_QUALITY);
  EXPECT_FALSE(BattleController::IsUseHighQualtiy());
  Tap({mainScreen, "Campaign"});
  Tap({campaign, "Stage1001/Fight"});
  WaitUntil(IsOnField);
  Tap({battle, "Turn"});
  WaitUntil([] { return engine::Screen::Current().IsLandscape(); });
  Picture("march", 2);
  EXPECT_GT(See({battle, "Buttons"})->GetTransform().LocalScale().x, 1) << "its script fits it";
  See("Barrage");
  Picture("skill", 1.3f);
  Tap({battle, "Speed"});
  SeeScreen(stageResult);
  EXPECT_FALSE(engine::Screen::Current().IsLandscape());
  Picture("result", 1);
  Back();
  See({campaign, "Close"});
  Back();
  WaitUntil(IsInCity);
}

TEST_F(Walk, BattleAtTheWall) {
  LogIn();
  Tap("Letters");
  Tap("The mill was attacked");
  Pass(0.5f);
  ECSBattleData::Instance()->IsAtkWin = true;  // left by an earlier battle
  TapLink("record of the fight");
  WaitUntil(IsOnField);
  EXPECT_TRUE(BattleController::Instance()->RevertUnitColor);
  EXPECT_EQ(ECSBattleData::Instance()->FailerPowerLostRatio, 1) << "the raiders', who lose all";
  EXPECT_EQ(Count<Trap_Filter>(), 16);
  Picture("wall", 3);
  WaitUntil([] { return BattleController::Instance()->BattleCamera()->IsShake; });

  See("Missile salvo");
  Picture("missiles", 0.9f);
  See("Barrage");
  Picture("barrage", 1.3f);
  WaitUntil([] { return BattleFlags::Instance()->HasDestroyWall; });
  Picture("collapse", 1);
  EXPECT_EQ(Count<Trap_Filter>(), 0);
  See("Lightning strike");
  Picture("lightning", 0.8f);
  Picture("breach", 2.5f);

  SeeText({"UI_SYSTEM_BattleRts", "Title"}, "Victory");
  See("100 % lost");
  Picture("result", 1.5f);
  Back();
  WaitUntil(IsInCity);
  See("The mill was attacked");
}

TEST_F(Walk, BattlesOfTheConsole) {
  LogIn();
  Console("tb");
  WaitUntil(IsOnField);
  Picture("flight", 1);
  SeeNo({battle, "Leave"}, 0);
  See("All guns to the wall");
  Picture("talk", 2);
  Tap({talk, "Next"});
  See("Our troops are ready");
  Tap({talk, "Next"});
  SeeNoScreen(talk);
  See({battle, "Leave"}, 3);
  Picture("enemy", 1.5f);
  Picture("siege", 11);
  Skip(45);
  WaitUntil(IsInCity);
  SeeNoScreen(battle);

  Console("ecs 4");
  WaitUntil(IsOnField);
  WaitUntil([] { return Count<BulletComponent>() > 0; });
  Picture("small-fight", 7);
  Tap({battle, "Leave"});
  WaitUntil(IsInCity);
}

TEST_F(Walk, BattleAfterARestartInTheTutorial) {
  LogIn();
  Console("tb");
  SeeScreen(talk);
  LC_SceneManager::Instance()->ReplayECSBattle();
  SeeNo({talk, "Box"}, 0);
  EXPECT_EQ(BattleController::Instance()->BattleCamera()->Owner()->GetAll<engine::CameraDriver>().size(), 1);

  const engine::Ref<GameMain> former = GameMain::Instance();
  UT_CoroutineManager::Instance()->StartCast(GameMain::UnloadAll());
  WaitUntil([&] { return !former; });
  Tap({mainScreen, "Campaign"});
  Tap({campaign, "Stage1001/Fight"});
  WaitUntil(IsOnField);
  EXPECT_LT(SettingManager::SettingData().Move_Delay_Time.x, 10);
  Tap({battle, "Speed"});
  Tap({battle, "Speed"});
  SeeScreen(stageResult);
}

}  // namespace
