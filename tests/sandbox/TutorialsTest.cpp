#include <gmock/gmock.h>

#include "protocol/Item.h"
#include "protocol/Player.h"
#include "protocol/Spy.h"
#include "protocol/Task.h"
#include "server/Rules.h"
#include "support/BuildPaths.h"

namespace {

using namespace Protocol;

struct Beginner : testing::Test {
  Beginner() {
    world.hasTutorials = true;
    account = &Rules::All().Enter(world, "Ann", now);
  }
  void Ask(const std::string& request, const Fields& fields = {}) {
    Answer answer;
    Rules::All().Apply(request, {fields, *account, world, now, answer});
  }

  int64_t now = 1'700'000'000;
  World world{BuildPaths::Package()};
  Account* account = nullptr;
};

TEST_F(Beginner, IsPaidOnceForAMissionThatIsDone) {
  const auto gasBoxesAfterAsking = [&] {
    Ask("chaptertaskreward", {{"cid", "1"}, {"tid", "13"}});
    const auto items = account->Get<ST_Asset_ItemPack_PB>("as_itempack")->itemList;
    return (*std::ranges::find(items, 5200004u, &ST_ItemEntry_PB::itemId))->itemNum;
  };
  EXPECT_EQ(gasBoxesAfterAsking(), 8);
  Ask("useitem", {{"itemid", "5200003"}});
  EXPECT_EQ(gasBoxesAfterAsking(), 10);
  EXPECT_EQ(gasBoxesAfterAsking(), 10);
}

TEST_F(Beginner, GetsTheNextChapterWithTheLastRewardOfOne) {
  const auto missions = [&] { return account->Get<ST_Asset_Chapters_PB>("as_userchapters"); };
  const auto finish = [&] {
    const auto done = missions();
    for (const auto& task : done->chapters.back()->tasks) task->progress = 100;
    account->Set("as_userchapters", *done);
    const std::string chapter = engine::ToText(done->curChapter);
    for (const auto& task : done->chapters.back()->tasks)
      Ask("chaptertaskreward", {{"cid", chapter}, {"tid", engine::ToText(task->taskID)}});
    return missions()->curChapter;
  };
  EXPECT_EQ(finish(), 2u);
  EXPECT_EQ(missions()->chapters.at(1)->tasks.at(0)->progress, 0u);
  Ask("actioncommand", {{"actiontype", "1012"}});  // a hand for each neighbour
  EXPECT_EQ(missions()->chapters.at(1)->tasks.at(0)->progress, 4u);
  EXPECT_EQ(finish(), 3u);
  EXPECT_EQ(finish(), 3u) << "the last one";
  EXPECT_EQ(missions()->chapters.size(), 3u);

  account = &Rules::All().Enter(world, "Bob", now);
  Ask("actioncommand", {{"actiontype", "1012"}});  // before it is a mission
  EXPECT_EQ(finish(), 2u);
  Ask("servertime");
  EXPECT_EQ(missions()->chapters.at(1)->tasks.at(0)->progress, 4u);
  account->Set("as_sta", ST_Statistics_PB{.killedMonsterLevel = 1});
  EXPECT_EQ(finish(), 3u);
  Ask("servertime");
  EXPECT_EQ(missions()->chapters.at(2)->tasks.at(0)->progress, 1u);
}

TEST_F(Beginner, IsLeftInPeaceUntilAMinuteAfterHisFirstSteps) {
  const auto isRaidedAfter = [&](int64_t seconds) {
    now += seconds;
    Ask("servertime");
    return !account->Get<ST_RadarAsset_PB>("as_radar")->radarList.empty();
  };
  EXPECT_FALSE(isRaidedAfter(600));
  Ask("finishtutorial", {{"tutorialid", "1018"}});
  EXPECT_FALSE(isRaidedAfter(50));
  EXPECT_TRUE(isRaidedAfter(20));
}

}  // namespace
