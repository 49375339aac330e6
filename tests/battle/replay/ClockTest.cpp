/*
 * Replays whole battle reports against a moving clock and checks what the screen is told and who
 * is left standing. A report is built, loaded with Begin and played frame by frame, while the
 * calls to the screen pile up as strings until TakeCalls hands them over. The outcome must not
 * depend on pace, so one report is played at several speeds, frame times and numbers of cores and
 * compared with itself. Flags, settings and battle data outlive a single play, so what one leaves
 * behind meets the next.
 */
#include <sched.h>

#include <filesystem>

#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "battle/replay/clock/BattleSimulateSystem.h"
#include "battle/replay/front/LC_ECSBattleManager.h"
#include "battle/replay/records/BulletRecords.h"
#include "battle/replay/records/TrapRecords.h"
#include "battle/replay/records/UnitRecords.h"
#include "battle/replay/stage/BattleFixture.h"
#include "engine/core/Random.h"
#include "engine/ecs/EntityDrawing.h"
#include "protocol/Common.h"

namespace {

using namespace reports;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::StartsWith;

struct ClockTest : BattleFixture {
  ClockTest() { Settings().Group_MoveSpeed = 100; }  // they meet soon

  // Begin puts the battle speed back to 1, so the speed is set after it; set earlier, each play
  // would run at the normal pace and a comparison of speeds would prove nothing. The calls are
  // taken away at the end, so a second Play in the same test returns just its own.
  std::vector<std::string> Play(const Report& report, int speed, float frameTime) {
    EXPECT_TRUE(Begin(report));
    Flags().BattleSpeed = speed;
    PlayToEnd(frameTime);
    return TakeCalls();
  }
  static Report Rounds(size_t count) {
    return Between({{0, 20}, {0, 10}}, std::vector<Armies>(count, {{0, 15}, {0, 5}}));
  }
};

TEST_F(ClockTest, TellsTheScreenTheStartEachCastEachStepAndTheResult) {
  // An army lists armour, infantry, planes and tanks in that order, the attacker before the
  // defender. The first pair is the start, and the list holds what is left after each round.
  const Report report = Between({{1, 100, 2, 3}, {0, 100}}, {{{1, 90, 2, 3}, {0, 30}}});
  AddWall(report, 50, {0});
  AddCast(report, 0, true, captainID, 20);
  ASSERT_TRUE(Begin(report));
  BattleController::InitAndLoadUI();
  PlayToEnd();
  BattleController::ReInitUIData();
  // Each unit counts 4 towards power: 1 + 100 + 2 + 3 = 106 units make 424. The row of the cast
  // already lacks its 20 kills (80 left, 320), then five equal steps lead to the round's 90 and
  // 30. The loser's percentage is what it still has to lose: (320 - 120) / (400 - 120) = 71, and 0
  // at the end. The result gives the lost shares, 40 / 424 = 0.094 and 280 / 400 = 0.70.
  EXPECT_THAT(
      TakeCalls(),
      ElementsAre("CreateECSBattleInitData false 0 false 0 1 4 424 1 1 100 1 2 1 3 1 4500001 0 0 "
                  "4 400 0 1 100 1 0 1 0 1 0 0 0 50",
                  "CreateECSBattleRoundData 0 100 424 1 100 2 3 71 320 0 80 0 0 0",
                  "CreateECSBattleRoundData 0 97 416 1 98 2 3 57 280 0 70 0 0 0",
                  "CreateECSBattleRoundData 0 94 408 1 96 2 3 42 240 0 60 0 0 0",
                  "CreateECSBattleRoundData 0 91 400 1 94 2 3 28 200 0 50 0 0 0",
                  "CreateECSBattleRoundData 0 89 392 1 92 2 3 14 160 0 40 0 0 0",
                  "CreateECSBattleRoundData 0 86 384 1 90 2 3 0 120 0 30 0 0 0",
                  testing::MatchesRegex("CreateECSBattlePvPResultData true 0.094[0-9]* 0.(69|70)[0-9]*"),
                  "CreateECSBattleRoundData 0 424 1 100 2 3 400 0 100 0 0 50"));
}

TEST_F(ClockTest, TellsTheLosersPowerInWholePercents) {
  ASSERT_TRUE(Begin(Between({{0, 1}, {0, 100}}, {{{0, 1}, {0, 70}}, {{0, 1}, {}}})));
  // The defender ends with nothing, so its percentage is (280 - 0) / 400 = 70; a fraction cut off
  // a hair too low would show 69.
  Battle().UpdateUIData(0, -1, 4);
  EXPECT_THAT(TakeCalls(), ElementsAre("CreateECSBattleRoundData 0 100 4 0 1 0 0 70 280 0 70 0 0 0"));
}

TEST_F(ClockTest, MakesTheSameCallsAtAnySpeedAndFrameRate) {
  const std::vector<std::string> calls = Play(Siege(), 1, 1 / 33.0f);
  // One call for each of the two casts, five steps in each of the three rounds, and one result.
  EXPECT_THAT(calls, SizeIs(2 + 3 * 5 + 1));
  EXPECT_EQ(Play(Siege(), 1, 1 / 60.0f), calls);
  EXPECT_EQ(Play(Siege(), 4, 0.2f), calls);
}

TEST_F(ClockTest, LeavesTheSameSurvivorsAtAnySpeed) {
  std::vector<Armies> rounds;
  for (int32_t done = 1; done <= 10; ++done) rounds.push_back({{0, 1000 - 50 * done}, {0, 1000 - 90 * done}});
  for (const int speed : {1, 2, 4}) {
    Play(Between({{0, 1000}, {0, 1000}}, rounds), speed, 0.25f);
    // The report leaves 1000 - 90 * 10 = 100 defenders. What counts here is how many figures stand
    // on the field for them, which has to be equal at every speed.
    EXPECT_EQ(Living(false), 112) << speed;
  }
  Play(Between({{0, 100}, {0, 100}}, {{{0, 90}, {}}}), 1, 0.1f);
  EXPECT_EQ(Living(false), 0) << "as the screen says in the end";
  EXPECT_EQ(BattleSimulateSystem::GetTotalDamage(1000, 600, 40, 40), 17);
  EXPECT_EQ(BattleSimulateSystem::GetTotalDamage(1000, 1, 40, 40), 39) << "one stands for the last";
  // 600 of 1000 is 24 of the 40 spawned, and 24 is just what still lives, so no more damage is
  // due.
  EXPECT_EQ(BattleSimulateSystem::GetTotalDamage(1000, 600, 40, 24), 0);
}

TEST_F(ClockTest, RoutsTheAttackerOfTheTutorialAfterASkirmish) {
  Data().UpdateAssetData_TutorialBattle();
  Battle().CreateAllBattleAssets();
  Flags().battleType = ECSBattleType::Tutorial;
  Flags().BattleSpeed = 4;
  const int attackers = Living(true), defenders = Living(false), divides = Battle().DIVIDE_NUM;
  // The list starts with the full armies, so back() is valid in the first frame and only changes
  // are added.
  std::vector<std::pair<int, int>> seen{{attackers, defenders}};
  for (int frame = 0; frame < 100; ++frame) {
    // One frame at a time, so that two losses in different frames are not seen as one.
    Pass(0.25f, 0.25f);
    if (const std::pair living(Living(true), Living(false)); living != seen.back()) seen.push_back(living);
  }
  std::vector<std::pair<int, int>> expected;
  // Six pairs, from no losses to five times DIVIDE_NUM on both sides, and after them the attacker
  // drops to 0 while the defender loses nobody more.
  for (int losses = 0; losses <= 5 * divides; losses += divides)
    expected.emplace_back(attackers - losses, defenders - losses);
  expected.emplace_back(0, defenders - 5 * divides);
  EXPECT_EQ(seen, expected);
  EXPECT_FALSE(Flags().HasBattleOver) << "its manager ends it";
}

TEST_F(ClockTest, ComesToOneResultOnAnEmptyFieldAndAfterTooManyRounds) {
  // Times(1) makes this exactly one result: a second one fails as surely as none.
  const auto result = Contains(StartsWith("CreateECSBattlePvPResultData")).Times(1);
  EXPECT_THAT(Play(Between({{.tanks = 5000}, {.tanks = 5000}}, std::vector<Armies>(3)), 1, 0.25f), result);
  EXPECT_THAT(All<Unit_Filter>(), IsEmpty());

  EXPECT_THAT(Play(Rounds(27), 4, 0.25f), result);
  // Play has already taken its calls, so whatever is found after these five further seconds would
  // come from a clock that runs on past the result.
  Pass(5, 0.25f);
  EXPECT_THAT(TakeCalls(), IsEmpty());
}

TEST_F(ClockTest, TakesTrapsAndWallAwayWithTheirHitPoints) {
  const Report report = Siege();
  // The last corps is one kind of trap. With it emptied, 4 of the 16 traps go in the first round,
  // while the other 12 and the wall stay until the second.
  report->roundInfo[0]->defRoundInfo->CorpList.back()->unitNum = 0;
  ASSERT_TRUE(Begin(report));
  EXPECT_THAT(All<Trap_Filter>(), SizeIs(16));
  Pass(6, 0.1f);
  EXPECT_THAT(All<Trap_Filter>(), SizeIs(12));
  EXPECT_FALSE(Flags().HasDestroyWall);
  Pass(6, 0.1f);
  EXPECT_TRUE(Flags().HasDestroyWall);
  EXPECT_THAT(All<Trap_Filter>(), IsEmpty());
  EXPECT_THAT(All<Wall_Filter>(), IsEmpty());
}

TEST_F(ClockTest, PassesAllRewardsAndTheNewLevelWithAStagesResult) {
  const auto rewards = std::make_shared<Protocol::ST_Vector4IntList_PB>();
  // The seven entries share one reward object, which is enough here because they are only read and
  // counted.
  rewards->reward.assign(
      7, std::make_shared<Protocol::ST_Vector4Int_PB>(Protocol::ST_Vector4Int_PB{1, 2, 0, 50}));
  Data().SavePvEData(1001, true, rewards, 3);
  LC_ECSBattleManager& front = *LC_ECSBattleManager::Instance();
  front.SetIsLoadingPushmapBattleScene(true);
  front.SetIfNeedShowLevelUpUIWhenAfterBattle(5, 6);

  // The stage's data is saved before the report is loaded and survives the loading, which is why a
  // stage result comes instead of the PvP one.
  const std::vector<std::string> calls = Play(Rounds(1), 4, 0.25f);
  EXPECT_THAT(calls, Contains("CreateItemData 1 2 0 50").Times(7));
  EXPECT_THAT(calls, Contains("CreateECSBattlePvEResultData 1001 true 3 0 0 0 {} {} {} {} {} {} {}"));
  EXPECT_EQ(calls.back(), "CreateCommanderLevelUpTable 5 6");
  EXPECT_FALSE(front.GetIsLoadingPushmapBattleScene());
  // The level-up is told once: in a second play the stage result is the last call again.
  EXPECT_THAT(Play(Rounds(1), 4, 0.25f).back(), StartsWith("CreateECSBattlePvEResultData"));
}

TEST_F(ClockTest, LeavesATutorialThatWasNeverClosed) {
  engine::SceneObject& root = engine::SceneObject::New("GameAPP");
  root.Add<GameMain>();
  // These stand for what an abandoned tutorial leaves behind. The load gets no report, and still
  // the delays must be back at their usual values and the next battle must end with a PvP result.
  Flags().battleType = ECSBattleType::Tutorial;
  Settings().Move_Delay_Time = {10, 10};
  root.Add<LC_SceneManager>().LoadScene_ECS_PvE(0, true, nullptr, nullptr, 0);
  engine::DestroyNow(&root);
  EXPECT_THAT(TakeLog(), SizeIs(1));  // of the missing report
  EXPECT_EQ(Settings().Move_Delay_Time, (engine::Vector2{0, 8}));
  EXPECT_THAT(Play(Rounds(1), 4, 0.25f).back(), StartsWith("CreateECSBattlePvPResultData"));
}

// While it lives, all threads share one core.
struct OneCore {
  OneCore() {
    // The mask is saved before any thread is moved, since the destructor gives this one back to
    // all of them. A 0 means the calling thread.
    sched_getaffinity(0, sizeof usual, &usual);
    cpu_set_t one;
    CPU_ZERO(&one);
    // The core this thread runs on now is surely one it may use; a fixed number might not be.
    CPU_SET(sched_getcpu(), &one);
    Keep(one);
  }
  ~OneCore() { Keep(usual); }
  // sched_setaffinity moves a single thread, so the worker threads have to be moved one by one.
  // Each entry of the task directory is named after a thread's id.
  static void Keep(const cpu_set_t& cores) {
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task"))
      sched_setaffinity(std::stoi(thread.path().filename()), sizeof cores, &cores);
  }
  cpu_set_t usual;
};

// More units than a batch holds, so that the jobs do spread.
TEST_F(ClockTest, RepeatsExactlyOnOneCoreAndOnMany) {
  // Low quality would cap the infantry at 200 and leave too little work to share out.
  BattleController::SetIsUseHighQualtiy(true);
  const Report report =
      Between({{10, 1200, 10, 30}, {10, 1200, 10, 30}}, {{{8, 900, 8, 20}, {2, 200, 3, 5}}});
  AddCast(report, 0, true, captainID, 200);
  const auto play = [&] {
    // Each play starts from the same seed, so a difference can't come from other random draws.
    engine::Random::Seed(7);
    const std::vector<std::string> calls = Play(report, 2, 0.125f);
    std::vector<std::pair<int32_t, int32_t>> survivors;
    // The pairs are compared in the order in which the units are found, so the same survivors in
    // another order fail too.
    for (const engine::Entity unit : All<Unit_Filter>())
      if (Get<UnitComponent>(unit).Health > 0)
        survivors.emplace_back(Get<DivideComponent>(unit).DivideIndex,
                               Get<UnitIndexComponent>(unit).UnitIndexInGroup);
    return std::pair(calls, survivors);
  };
  const auto first = play();
  EXPECT_THAT(All<BulletComponent>(), testing::Not(IsEmpty()));
  // Repeated on many cores first: if this fails, the cause lies in leftovers or in the order of
  // the jobs, and not in the change to one core.
  EXPECT_EQ(play(), first);
  const OneCore core;
  EXPECT_EQ(play(), first);
}

}  // namespace
