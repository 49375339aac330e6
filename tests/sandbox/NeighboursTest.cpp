// What happens around the player while time goes by.
#include <gmock/gmock.h>

#include "protocol/Chat.h"
#include "protocol/Mail.h"
#include "protocol/Player.h"
#include "protocol/Spy.h"
#include "server/Neighbours.h"
#include "server/Rules.h"
#include "server/world/Marches.h"
#include "support/BuildPaths.h"

namespace {

using namespace Protocol;

struct Neighbours : testing::Test {
  void Ask(const std::string& request, const Fields& fields = {}) {
    Answer answer;
    Rules::All().Apply(request, {fields, account, world, now, answer});
  }
  size_t Warnings() { return account.Get<ST_RadarAsset_PB>("as_radar")->radarList.size(); }
  size_t Letters() { return account.Get<ST_MailAsset_PB>("as_mail")->mailList.size(); }

  int64_t now = 1'700'000'000;
  World world{BuildPaths::Package()};
  Account& account = Rules::All().Enter(world, "Ann", now);
};

TEST_F(Neighbours, RaidersComeOnceAndFightUntilTheyAreSeenOrAMinuteHasPassed) {
  const size_t letters = Letters();
  now += 30;
  Ask("servertime");
  EXPECT_EQ(Warnings(), 0u);
  now += 60;
  Ask("servertime");
  EXPECT_EQ(Warnings(), 1u);
  Ask("getbattlereport");
  EXPECT_EQ(Letters(), letters) << "they are still on their way";
  now += 30;
  Ask("servertime");
  EXPECT_EQ(Warnings(), 1u);
  const auto raiders = *std::ranges::find(
      MarchesOf(world), account.Get<ST_RadarAsset_PB>("as_radar")->radarList.at(0)->gActionID,
      &March::actionid);
  EXPECT_EQ(raiders->stage, 2u);
  EXPECT_EQ(raiders->endTileID, account.Get<ST_CharBasic_PB>("as_charbasic")->location);
  Ask("getbattlereport");
  EXPECT_EQ(raiders->stage, 3u);
  EXPECT_EQ(Warnings(), 0u);
  EXPECT_EQ(Letters(), letters + 1);
  now += 600;
  Ask("servertime");
  EXPECT_EQ(Warnings(), 0u);
  Ask("gm", {{"cmd", "raid"}});
  EXPECT_EQ(Warnings(), 1u);
  now += 600;
  Ask("servertime");
  EXPECT_EQ(Warnings(), 0u);
  EXPECT_EQ(Letters(), letters + 2);
}

TEST_F(Neighbours, SpeakTheLanguageThatThePlayerComesWith) {
  const auto greetingIn = [&](const char* language) {
    Ask("getdata", {{"language", language}});
    return account.Get<ST_Asset_Chat_PB>("as_chat")->PrivateChatList.back()->ChatList.front()->Content;
  };
  EXPECT_EQ(greetingIn("1"), "欢迎！很高兴你来了。<#smile>");
  EXPECT_EQ(greetingIn("3"), "Welcome! Good to have you here. <#smile>");
}

TEST_F(Neighbours, AreRankedByTheirPowerWithAllPlayersAmongThem) {
  Account& bob = Rules::All().Enter(world, "Bob", now);
  bob.Set("as_unit", ST_UnitAsset_PB());
  Ask("servertime");
  for (const auto& [who, name] : {std::pair{&account, "Ann"}, {&bob, "Bob"}}) {
    const auto own = static_cast<uint32_t>(Ranking(*who, world, 0, 3).myRank - 1);
    const auto around = Ranking(*who, world, own - 1, 3).rankingList;
    ASSERT_EQ(around.size(), 3u);
    EXPECT_EQ(around[1]->userName, name);
    EXPECT_GE(around[0]->powerValue, around[1]->powerValue);
    EXPECT_GE(around[1]->powerValue, around[2]->powerValue);
  }
  EXPECT_LT(Ranking(account, world, 0, 1).myRank, Ranking(bob, world, 0, 1).myRank);
  EXPECT_TRUE(Ranking(account, world, 4'000'000'000, 100).rankingList.empty());
}

}  // namespace
