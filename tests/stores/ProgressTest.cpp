// What the player has reached and what waits for a reward.

#include "protocol/Activity.h"
#include "protocol/Battle.h"
#include "protocol/Task.h"
#include "stores/StoresFixture.h"
#include "support/OutlivesEvent.h"

namespace {

using namespace Protocol;
using testing::ElementsAre;

struct Progress : StoresFixture {};

TEST_F(Progress, OfTheFirstSteps) {
  AS_BeginnerTutorial& store = *game.m_kAS_BeginngerTutorial;
  const auto shown = [](uint32_t type, uint32_t times) {
    return One(ST_FirstTutorialAsset_PB{.tutorialType = type, .tutorialTime = times});
  };
  const auto tell = [](ST_BeginnerTutorialAsset_PB value) {
    Receive({{"as_beginner_tutorial", Value(0, value)}});
  };
  EXPECT_TRUE(store.CanTutorialByTimes(100));
  tell({.FinishedTutorialList = {3, 8, 5}, .FirstEnterBigMap = false, .FirstTutorialTime = {shown(100, 1)}});
  EXPECT_EQ(store.FinishTutorialCount(), 3);
  EXPECT_EQ(store.GetLastFinishedTutorialId(), 5u);
  EXPECT_TRUE(store.CanTutorialByTimes(100));
  EXPECT_FALSE(store.m_bNeedShowFirstEnterBigMapInterduce);

  int told = 0;
  store.AddNotify(OutlivesEvent([&] { ++told; }));
  store.ForceEndTutorialInClient(8);
  store.ForceEndTutorialInClient(9);
  EXPECT_EQ(told, 1);
  EXPECT_EQ(store.GetLastFinishedTutorialId(), 9u);

  tell({.FirstEnterBigMap = true, .FirstTutorialTime = {shown(100, 1), shown(100, 2), shown(101, 1)}});
  EXPECT_FALSE(store.IsFinished(9));
  EXPECT_FALSE(store.CanTutorialByTimes(100));
  EXPECT_FALSE(store.CanTutorialByTimes(101));
  EXPECT_FALSE(store.m_bFirstEnterBigMap || store.m_bNeedShowFirstEnterBigMapInterduce);
  tell({.FirstEnterBigMap = false});
  EXPECT_TRUE(store.m_bFirstEnterBigMap && store.m_bNeedShowFirstEnterBigMapInterduce)
      << "only the change counts";
}

TEST_F(Progress, OfTheFirstMissions) {
  AS_BeginnerMission& store = *game.m_kAS_BeginnerMission;
  const auto task = [](uint32_t id, uint32_t progress) {
    return One(ST_ChapterTask_PB{.taskID = id, .progress = progress});
  };
  Receive(
      {{"as_userchapters",
        Value(1, ST_Asset_Chapters_PB{
                     .curChapter = 5,
                     .chapters = {One(ST_ChapterInfo_PB{
                         .chapterID = 5, .reward = 1, .tasks = {task(6000506, 2), task(6000506, 3)}})}})}});
  EXPECT_FALSE(store.m_bOldPlayer);
  EXPECT_EQ(store.m_kMissionRewardMap.Find(6000506u)->Progress, 3u);
  store.SetChapterRewardStatus(5, 2);
  store.SetChapterRewardStatus(6, 2);
  EXPECT_EQ(*store.m_kChapterRewardMap.Find(5u), 2u);
  EXPECT_FALSE(store.m_kChapterRewardMap.Has(6u));
  store.Test_FinishCurrentTasks();
  EXPECT_EQ(store.m_kMissionRewardMap.Find(6000506u)->Progress, 10u);

  Receive({{"as_userchapters", Value(2, ST_Asset_Chapters_PB{.curChapter = 6})}});
  EXPECT_TRUE(store.m_bOldPlayer);
  EXPECT_EQ(store.m_iCurrentChapter, 6u);
  EXPECT_TRUE(store.m_kMissionRewardMap.Empty());
  EXPECT_EQ(Marks(LC_SemaphoreManager::ST_BEGINNERMISSION), 2);
}

TEST_F(Progress, OnTheMapOfStages) {
  Fill(tables().m_kCSVSceneList, {{.ID = 100, .SceneReward = "10 1 2 3|20 1 2 3|30 1 2 3", .Difficulty = 1},
                                  {.ID = 101, .Difficulty = 1},
                                  {.ID = 102, .Difficulty = 1},
                                  {.ID = 200, .Difficulty = 2, .NormalChapter = 100, .UnloclStarLimit = 25},
                                  {.ID = 201, .Difficulty = 2, .NormalChapter = 100, .UnloclStarLimit = 26}});
  Fill(tables().m_kCSVMapListConfig, {{.ID = 5001, .SceneID = 101}});
  const auto maps = [](size_t count, uint32_t lastStars) {
    std::vector<std::shared_ptr<ST_MapInfo_PB>> list(count, One(ST_MapInfo_PB{.star = 3}));
    list.back() = One(ST_MapInfo_PB{.star = lastStars});
    return list;
  };
  const auto stars = [](uint32_t count, std::vector<uint32_t> taken) {
    return One(ST_StarBox_PB{.startNum = count, .rewardedBoxIdxs = std::move(taken)});
  };
  const auto list = [](uint32_t type, uint32_t current,
                       std::vector<std::shared_ptr<ST_Chapter_PB>> chapters) {
    return One(ST_MapList_Info_PB{.type = type, .chapters = std::move(chapters), .currentMapID = current});
  };
  const auto tell = [&](std::vector<uint32_t> taken) {
    Receive({{"as_maplist",
              Value(0, ST_Asset_MapList_PB{
                           .mapLists = {list(1, 1, {One(ST_Chapter_PB{.chapterId = 102})}),
                                        list(1, 5001,
                                             {One(ST_Chapter_PB{.chapterId = 100,
                                                                .starBox = stars(25, std::move(taken)),
                                                                .mapInfos = maps(6, 1)}),
                                              One(ST_Chapter_PB{.chapterId = 101, .mapInfos = maps(5, 3)})})},
                           .eilteMapLists = {list(2, 7,
                                                  {One(ST_Chapter_PB{.chapterId = 200}),
                                                   One(ST_Chapter_PB{.chapterId = 201})})}})}});
  };
  const AS_PushMap& store = *game.m_kAS_PushMap;
  tell({0});
  EXPECT_EQ(store.GetCurrentMapID(1), 5001u);
  EXPECT_EQ(store.GetCurrentMapID(2), 0u);
  EXPECT_EQ(store.GetCurentMapIndex(1), 2);
  EXPECT_EQ(store.GetCurentMapIndex(2), 0);
  EXPECT_TRUE(store.m_kChapterDic.Has(102)) << "the chapters of both lists count";

  const struct {
    int32_t chapter;
    bool isUnlocked, isCompleted;
  } cases[] = {{100, true, true},  {101, true, false},  {102, false, false},
               {200, true, false}, {201, false, false}, {9, false, false}};
  for (const auto& [chapter, isUnlocked, isCompleted] : cases) {
    EXPECT_EQ(store.IsChapterUnlocked(chapter), isUnlocked) << chapter;
    EXPECT_EQ(store.IsChapterCompleted(chapter), isCompleted) << chapter;
  }

  EXPECT_TRUE(store.CanGetBox(100)) << "the second one";
  EXPECT_FALSE(store.CanGetBox(101));
  tell({0, 1});
  EXPECT_FALSE(store.CanGetBox(100));
}

TEST_F(Progress, OfTasks) {
  const auto task = [](uint64_t id, uint64_t reached, uint64_t needed) {
    return One(ST_AchievementFinishedItem_PB{.taskId = id, .needNum = needed, .accNum = reached});
  };
  const auto sent = [](DispatchTaskStatus status) {
    return One(ST_DispatchTaskEntry_PB{.status = static_cast<uint32_t>(status)});
  };
  using enum DispatchTaskStatus;
  EXPECT_TRUE(game.m_kAS_Task->IsFinishedAndRewarded(2));
  Receive(
      {{"as_achievement", Value(1, ST_AchievementAsset_PB{.finishedList = {task((1ull << 32) + 1, 5, 5),
                                                                           task(2, 0, 0), task(3, 4, 5)}})},
       {"as_dispatchtask",
        Value(1, ST_DispatchTaskAsset_PB{
                     .taskList = {sent(DTS_WORKING), sent(DTS_CAN_REWARD), sent(DTS_FINISHED)}})}});
  const AS_Task& tasks = *game.m_kAS_Task;
  EXPECT_EQ(tasks.CanGetRewardNum(), 1);
  EXPECT_TRUE(tasks.GetTaskCanGetReward(1));
  EXPECT_FALSE(tasks.GetTaskCanGetReward(2));
  EXPECT_FALSE(tasks.GetTaskCanGetReward(3));
  EXPECT_FALSE(tasks.IsFinishedAndRewarded(2));
  EXPECT_TRUE(tasks.IsFinishedAndRewarded(4));
  EXPECT_EQ(game.m_kAS_Dispatch_Task->GetCanRewardTaskCount(), 1);
}

TEST_F(Progress, OfTheDay) {
  Fill(tables().m_kCSVActivityBoxReward,
       {{.ID = 100001, .Level = 5, .Rewards = "1 x|2 x|3 x|4 x|5 x"},
        {.ID = 100002, .Level = 10, .Rewards = "20 x|50 x|80 x|120 x|160 x|1 x"}});
  const auto canGet = [&](uint32_t level, std::vector<uint32_t> taken) {
    Receive({{"as_activitytask", Value(0, ST_Asset_ActivityTask_PB{.mainCityLevel = level,
                                                                   .totalScore = 100,
                                                                   .rewardedBoxIdxs = std::move(taken)})}});
    return game.m_KAS_Active_Task->GetCanRewardCount();
  };
  EXPECT_EQ(canGet(5, {}), 5);
  EXPECT_EQ(canGet(6, {7, 9}), 1);
  EXPECT_THAT(game.m_KAS_Active_Task->m_kActiveBoxList, ElementsAre(1, 1, 0, 0, 0));
  EXPECT_EQ(canGet(11, {}), 3) << "above all levels the last row counts";
  EXPECT_EQ(canGet(6, {0, 1, 2, 3, 4, 5, 6}), 0);
}

}  // namespace
