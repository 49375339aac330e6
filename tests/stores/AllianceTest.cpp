#include "protocol/Alliance.h"
#include "stores/StoresFixture.h"
#include "support/OutlivesEvent.h"

namespace {

using namespace Protocol;
using testing::ElementsAre;
using testing::IsEmpty;

struct Alliance : StoresFixture {
  static void Join(int32_t version, uint64_t id) {
    Receive({{"as_league", Value(version, ST_LeagueAsset_PB{.inLeague = id != 0, .leagueID = id})}});
  }
  static ST_League_Detail_Info Detail(uint64_t id, uint32_t version, std::string name = "") {
    return {.simpleInfo = One(
                ST_League_Simple_Info{.shortName = std::move(name), .leagueID = id, .versionid = version})};
  }
  static void Tell(const ST_League_Detail_Info& detail) {
    Receive({{"ST_League_Detail_Info", GamePBSerializer::Encode(detail)}});
  }

  AS_League& league = *game.m_kAS_League;
};

TEST_F(Alliance, HasADetailWithAVersionOfItsOwn) {
  Tell(Detail(7, 3));
  Tell(Detail(0, 0));
  EXPECT_FALSE(league.HaveDetailData()) << "the player is in no alliance";
  Receive({{"ST_League_Detail_Info", GamePBSerializer::Encode(Detail(7, 7, "A"))},
           {"as_league",
            Value(1, ST_LeagueAsset_PB{.inLeague = true, .leagueID = 7, .appliedLeagueList = {9}})}});
  EXPECT_EQ(league.GetLeagueShortName(), "A") << "both can come at once";
  EXPECT_FALSE(league.IsApplied(9));
  EXPECT_TRUE(league.IsInSameLeague(7));
  EXPECT_FALSE(league.IsInSameLeague(0));

  int told = 0;
  league.AddNotify(OutlivesEvent([&] { ++told; }));
  Tell(Detail(7, 7, "the same version"));
  Tell(Detail(8, 9, "another alliance"));
  EXPECT_EQ(league.GetLeagueShortName(), "A");
  EXPECT_EQ(told, 0);
  Tell(Detail(7, 5, "B"));
  EXPECT_EQ(league.GetLeagueShortName(), "B");
  EXPECT_EQ(league.GetLeagueDetailVersion(), 5u);
  EXPECT_EQ(told, 1);
  EXPECT_EQ(Marks(LC_SemaphoreManager::ST_LEAGUE_DATA), 2);
}

TEST_F(Alliance, BeginsAnewInAnotherOne) {
  Join(1, 7);
  Tell(Detail(7, 7, "A"));
  Join(2, 8);
  EXPECT_EQ(league.GetLeagueDetailVersion(), 0u);
  EXPECT_TRUE(league.HaveDetailData());
  Tell(Detail(8, 7, "B"));
  EXPECT_EQ(league.GetLeagueShortName(), "B");
  EXPECT_EQ(league.GetLeagueDetailVersion(), 7u);
}

TEST_F(Alliance, KnowsItsMembersAndCities) {
  Fill(tables().m_kCSVWorldEntryConfig,
       {{.ID = 11, .EntryID = 1, .EntryType = 401}, {.ID = 12, .EntryID = 2, .EntryType = 402}});
  LC_DBHelper::Instance()->Init();
  EXPECT_FALSE(league.GetMemberInfoList());
  Join(1, 7);
  ST_League_Detail_Info detail = Detail(7, 1);
  detail.simpleInfo->ownerID = 42;
  detail.simpleInfo->ownCitys = {1, 2, 3};
  detail.memberList = {One(ST_League_Member_Info{.id = 42, .level = 5})};
  Tell(detail);
  EXPECT_TRUE(league.IsLeader(42));
  EXPECT_FALSE(league.IsLeader());
  EXPECT_TRUE(league.IsMyFriend(42));
  EXPECT_FALSE(league.IsMyFriend(43));
  EXPECT_EQ(league.GetMemberLevel(42), 5);
  EXPECT_THAT(league.GetOwnCities(), ElementsAre(1, 2, 3));
  EXPECT_TRUE(league.CanFixCity());

  std::vector<std::string> log;
  const auto subscription = engine::Log::Subscribe(
      engine::Log::Delivery::AtOnce, [&](const engine::Log::Entry& entry) { log.push_back(entry.text); });
  EXPECT_EQ(league.GetOccupiedCityCountByType(401), 1);
  EXPECT_THAT(log, ElementsAre("Can not found world entry in csv,world entry id:3"));

  Join(2, 0);
  EXPECT_FALSE(league.IsMyFriend(42));
  EXPECT_THAT(league.GetOwnCities(), IsEmpty());
  EXPECT_EQ(league.OccupiedCityCount(), 3);
}

TEST_F(Alliance, ChangesSingleParts) {
  const auto depot = [](uint64_t openTime) {
    return One(ST_LeagueDepot_PB{.enableDepot = openTime != 0, .openTime = openTime});
  };
  const auto tech = [](uint32_t id, uint32_t experience = 0) {
    return One(ST_LeagueTechnology_PB{.rID = id, .exp = experience});
  };
  Join(1, 7);
  ST_League_Detail_Info detail = Detail(7, 1);
  detail.technologyList = {tech(5), tech(6)};
  detail.managerment =
      One(ST_LeagueManagement_PB{.produceUnit = depot(0), .build = depot(9), .research = depot(9)});
  detail.managerment->build->depotCityid = 3;
  Tell(detail);
  EXPECT_EQ(league.GetDepotFuncPB(), GamePBSerializer::Encode(*detail.managerment->build));

  const auto before = league.GetLeagueInfoLua();
  Receive({{"leaguetech", "\x08"}, {"reqestid", NW_Helper::SerializeUint32(5)}});
  EXPECT_EQ(league.GetLeagueInfoLua(), before) << "unreadable";
  Receive(
      {{"leaguetech", GamePBSerializer::Encode(*tech(5, 10))}, {"reqestid", NW_Helper::SerializeUint32(5)}});
  const auto& technologies = league.m_kDetailInfo->technologyList;
  ASSERT_EQ(technologies.size(), 2u);
  EXPECT_EQ(technologies[1]->exp, 10u) << "the changed one is the last";

  int told = 0;
  league.AddNotify(OutlivesEvent([&] { ++told; }));
  league.RefreshLeagueDetailGiftList({.giftList = {One(ST_LeagueGift_PB{.giftID = 4})}});
  EXPECT_EQ(league.m_kDetailInfo->giftList.size(), 1u);
  EXPECT_EQ(Marks(LC_SemaphoreManager::ST_LEAGUE_DATA), 2);
  EXPECT_EQ(told, 0);
}

TEST_F(Alliance, CountsBoxesAndGifts) {
  const uint64_t now = 1000;
  time.SetServerTime(now);
  const auto box = [](uint64_t end, bool isHelped = false, bool isSendMsg = false) {
    return One(ST_LeagueBox_Item_PB{.endTime = end, .isHelped = isHelped, .isSendMsg = isSendMsg});
  };
  Receive({{"as_leaguebox",
            Value(1, ST_Asset_LeagueBox_PB{.ownerBoxes = {box(0, true), box(now, true), box(now + 1, true),
                                                          box(now, false, true)},
                                           .helpedBoxes = {box(0), box(now), box(now + 1)}})},
           {"as_leagueextra", Value(1, ST_LeagueExtra_PB{.leagueGiftList = {One(ST_Gift_PB{.state = 1}),
                                                                            One(ST_Gift_PB{.state = 2})}})}});
  const AS_LeagueBox& boxes = *game.m_kAS_LeagueBox;
  EXPECT_EQ(boxes.GetMyBoxCount(), 4);
  EXPECT_EQ(boxes.GetNotOpendBoxCount(), 1);
  EXPECT_EQ(boxes.GetMyTreasureCount(), 3);
  EXPECT_EQ(boxes.GetNotHelpedBoxCount(), 2);
  EXPECT_EQ(boxes.GetRewardBoxCount(), 1);
  EXPECT_EQ(boxes.GetRewardHelpListCount(), 2);
  EXPECT_TRUE(game.m_kAS_LeagueExtra->HaveLeagueGift());
  EXPECT_EQ(game.m_kAS_LeagueExtra->LeagueGiftCount(), 1);
  EXPECT_FALSE(game.m_kAS_LeagueExtra->HaveMass());
}

}  // namespace
