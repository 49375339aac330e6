// The land around the city, its looks and statues, the world map, mail and chats.

#include "protocol/Chat.h"
#include "protocol/City.h"
#include "protocol/Mail.h"
#include "protocol/Player.h"
#include "protocol/Spy.h"
#include "protocol/War.h"
#include "protocol/World.h"
#include "stores/StoresFixture.h"
#include "support/OutlivesEvent.h"

namespace {

using namespace Protocol;
using testing::ElementsAre;

struct Surroundings : StoresFixture {};

// The visible plots 3 and 4 can be tapped from the start; an unlocked plot adds those that its
// Tapable names. Of "5,6,7,x" only 5 gets in: 7 has no row, x is no number, and 6 has a row of
// another size, "6 7".
TEST_F(Surroundings, AreUnlockedPlotByPlot) {
  Fill(tables().m_kCSVInitialization, {{.ID = 3, .POINT = "10 20 8 8", .Visible = 1, .Tapable = "5,6,7,x"},
                                       {.ID = 4, .POINT = "50 50 8 8", .Visible = 1},
                                       {.ID = 5, .POINT = "2 20 8 8", .Tapable = "8"},
                                       {.ID = 6, .POINT = "2 20 6 7"},
                                       {.ID = 8, .POINT = "2 28 8 8"},
                                       {.ID = 9, .POINT = "2 x 8 8", .Tapable = "8"}});
  const AS_MainCityEvent& store = *game.m_kAS_MainCityEvent;
  // The order of tapable matters: first the visible plots, then additions in the order of
  // unlocking. With {4, 5, 3, 99}, 5 brings 8 before 3 brings 5, and 99 has no row. Plot 9 adds
  // nothing, as its POINT can't be read. next is the tapable plot still to be unlocked, the lowest
  // if there are several, or UINT64_MAX if none is left.
  const struct {
    std::vector<uint64_t> unlocked, tapable;
    uint64_t next;
  } cases[] = {{{}, {3, 4}, 3},
               {{3}, {3, 4, 5}, 4},
               {{3, 4}, {3, 4, 5}, 5},
               {{4, 5, 3, 99}, {3, 4, 8, 5}, 8},
               {{3, 4, 5, 8}, {3, 4, 5, 8}, UINT64_MAX},
               {{9, 3}, {3, 4, 5}, 4}};
  for (const auto& [unlocked, tapable, next] : cases) {
    // Version 0 is taken whatever came before, so each case replaces the one before it.
    Receive({{"as_main_city_event", Value(0, ST_MainCityEventAsset_PB{.unlockLandIDList = unlocked})}});
    EXPECT_EQ(store.tapableList, tapable);
    EXPECT_EQ(store.m_kCurrentInitializationID, next);
  }
}

TEST_F(Surroundings, ShowTheSkinInUse) {
  Fill(tables().m_kCSVMainCitySkin, {{.ID = 2}});
  const AS_MainCitySkin& store = *game.m_kAS_MainCitySkin;
  const AS_MainCitySkin::Row* row = nullptr;
  // Before any answer the store already reports skin 1, and that one isn't shown as a skin.
  EXPECT_EQ(store.GetCurrentActiveSkinId(), 1u);
  EXPECT_FALSE(store.ShouldShowMySkin(row));
  const auto wear = [](uint32_t id) {
    Receive({{"as_maincityskin", Value(0, ST_Asset_MainCitySkin_PB{.currentSkinId = id})}});
  };
  wear(2);
  EXPECT_TRUE(store.ShouldShowMySkin(row));
  EXPECT_EQ(row, tables().m_kCSVMainCitySkin->GetEntryPtr(2));
  // Skin 3 has no row in the table. The answer is still yes, but row is set to null instead of
  // keeping skin 2's, so a caller has to check the pointer too.
  EXPECT_TRUE(store.ShouldShowOtherSkin(3, row));
  EXPECT_EQ(row, nullptr);
  wear(1);
  EXPECT_FALSE(store.ShouldShowMySkin(row));
}

TEST_F(Surroundings, HoldStatues) {
  // The clock stands at 100, and the cases lie around it: an end of 101 is still to come, 100 has
  // just been reached.
  time.SetServerTime(100);
  using enum StatueStatus;
  // buildRemainTime is a length, counted from buildStartTime: an end of 101 is sent as 90 and 11.
  const auto statue = [](StatueStatus status, uint64_t end) {
    return One(ST_Statue_PB{
        .statueStatus = static_cast<uint32_t>(status), .buildStartTime = 90, .buildRemainTime = end - 90});
  };
  const AS_Statue& store = *game.m_kAS_Statue;
  // The two results may be about different statues. The status is that of the last one in the
  // list, while LastStatue is the one not yet placed: in the second case the status is "placed",
  // yet LastStatue is the first entry. A statue sent as "building" counts as finished once its end
  // is reached, and an empty list gives "placed" and null.
  const struct {
    std::vector<std::shared_ptr<ST_Statue_PB>> list;
    StatueStatus last;
    int notPlaced;  // its place in the list, or -1
  } cases[] = {{{}, SS_BUILD_PLACED, -1},
               {{statue(SS_BUILD_FINISHED, 95), statue(SS_BUILD_PLACED, 95)}, SS_BUILD_PLACED, 0},
               {{statue(SS_BUILD_PLACED, 95), statue(SS_BUILD_BUILDING, 101)}, SS_BUILD_BUILDING, 1},
               {{statue(SS_BUILD_BUILDING, 100)}, SS_BUILD_FINISHED, 0}};
  for (const auto& [list, last, notPlaced] : cases) {
    Receive({{"as_statue", Value(0, ST_StatueAsset_PB{.statueList = list})}});
    EXPECT_EQ(store.LastStatueStatus(), last);
    EXPECT_EQ(store.LastStatue, notPlaced < 0 ? nullptr : store.statuePBList[notPlaced]);
  }
}

TEST_F(Surroundings, WarnOfMarchesAndWars) {
  int radarTold = 0, warTold = 0;
  game.m_kAS_Radar->OnDataChange.Add(OutlivesEvent([&] { ++radarTold; }));
  game.m_kAS_MiracleWar->OnDataChange.Add(OutlivesEvent([&] { ++warTold; }));
  EXPECT_TRUE(game.m_kAS_MiracleWar->IsCanShowKingWarIcon());
  const auto report = [](uint64_t id, uint32_t type) {
    return One(ST_BaseEarlyWarningReport_PB{.gActionID = id, .actionType = type});
  };
  Receive(
      {{"as_radar", Value(6, ST_RadarAsset_PB{.radarList = {report(1, 1), report(1, 2)}, .warningType = 2})},
       {"as_miraclewar", Value(6, ST_Asset_MiracleWar_PB{.titleID = 3, .stage = 4})},
       {"as_colony", Value(6, ST_ColonyAsset_PB{.ownColonyIDList = {5}, .shareColonyIDList = {4}})},
       {"as_killwildmonster", Value(6, ST_KillWildMonster_PB{.dataid = 8, .number = 2})}});
  // Neither value may change a store or tell a listener: the radar's is older than 6, the war's is
  // newer but unreadable. Both counters therefore stay at 1 below.
  Receive({{"as_radar", Value(5, ST_RadarAsset_PB())}, {"as_miraclewar", Unreadable(7)}});
  const auto& reports = game.m_kAS_Radar->WarningReprotDic;
  ASSERT_EQ(reports.Size(), 1u);
  EXPECT_EQ((*reports.Find(1u))->actionType, 2u) << "the last one counts";
  EXPECT_EQ(game.m_kAS_MiracleWar->m_titleID, 3);
  EXPECT_FALSE(game.m_kAS_MiracleWar->IsCanShowKingWarIcon());
  EXPECT_EQ(radarTold, 1);
  EXPECT_EQ(warTold, 1);
  // Own colonies come before shared ones; the list isn't sorted by ID.
  EXPECT_THAT(game.m_kAS_Fortress->GetAllFortIDList(), ElementsAre(5, 4));
  EXPECT_EQ(game.m_kAs_KillWildMonster->comboNum, 2u);
}

TEST_F(Surroundings, SendMail) {
  AS_Mail& store = *game.m_kAS_Mail;
  const auto mail = [](uint64_t id, uint32_t type, int32_t total = 0) {
    return One(ST_MailData_PB{.basic = One(ST_MailBasicInfo_PB{.mailId = id, .mailtype = type}),
                              .totalCount = total});
  };
  Receive({{"as_mail", Value(1, ST_MailAsset_PB{.mailList = {mail(1, 5), mail(2, 5), mail(3, 6, -1)}})}});
  EXPECT_EQ(store.GetUnreadMailCount(), 2);
  // Mails 1 and 2 share type 5, and the entry for the type is the first of them. The radar does
  // the opposite with reports of the same ID.
  EXPECT_EQ((*store.m_kMailSnapEntries.Find(5u))->basic->mailId, 1u);

  Receive({{"battleinfo", ""}, {"battleinfoid", NW_Helper::SerializeUint64(7)}});
  EXPECT_FALSE(store.m_kBattleInfoMap.Has(7u)) << "only its own request brings it";
  // The same two entries that Receive has just passed in vain are now given to the store directly,
  // which files them under ID 7 and marks that ID alone.
  NW_DataForm answer;
  answer.AddEntry("battleinfo", "");
  answer.AddEntry("battleinfoid", NW_Helper::SerializeUint64(7));
  EXPECT_TRUE(store.ParseBattleInfo(answer));
  EXPECT_TRUE(store.GetBattleInfo(7));
  EXPECT_EQ(Marks(LC_SemaphoreManager::ST_ASSET_MAIL_BATTLE_INFO_ENTRY, 7), 1);

  // The second mail doesn't say what it is.
  const std::string list{"\x0A\x06\x0A\x04\x08\x09\x10\x04\x0A\x02\x18\x03\x0A\x06\x0A\x04\x08\x0A\x10\x08",
                         20};
  // A newer list rebuilds the entries by type and drops the battle reports, but mails that are
  // already known can still be looked up.
  Receive({{"as_mail", NW_Helper::SerializeInt32(2) + list}});
  EXPECT_TRUE(store.GetMailInfo(9) && store.GetMailInfo(10));
  EXPECT_TRUE(store.GetMailInfo(1)) << "a mail that isn't listed any more";
  EXPECT_FALSE(store.m_kMailSnapEntries.Has(5u));
  EXPECT_TRUE(store.m_kBattleInfoMap.Empty());
}

TEST_F(Surroundings, Chat) {
  const auto topic = [](uint64_t id, uint32_t replies) {
    return One(ST_Asset_Chat_Item_PB{.titleID = id, .lastReplyCount = replies});
  };
  // The ID is 2^32 + 6, of which GetMaxIndex gives only the lower 32 bits, 6.
  const auto talk = [](uint64_t user, uint32_t unread) {
    return One(ST_PrivateChat_PB{.Uid = user,
                                 .NewCount = unread,
                                 .ChatList = {One(ST_PrivateChat_Content_PB{.ID = (1ull << 32) + 6})}});
  };
  using Tags = LC_SemaphoreManager;
  using enum WorldChannelType;
  const AS_Chat& store = *game.m_kAS_Chat;
  // Topic 1 is listed twice: it counts once, and the later reply count, 6, wins. A topic asked for
  // in the wrong channel gives 0, not an error.
  Receive({{"as_chat", Value(1, ST_Asset_Chat_PB{.followTitleIDList = {topic(1, 5), topic(1, 6)},
                                                 .myTitleIDList = {topic(2, 7)}})}});
  EXPECT_EQ(store.pro_FollowCount(), 1);
  EXPECT_EQ(store.GetLastReplayCount(WCT_FOLLOW, 1), 6u);
  EXPECT_EQ(store.GetLastReplayCount(WCT_MY_TOPICS, 2), 7u);
  EXPECT_EQ(store.GetLastReplayCount(WCT_MY_TOPICS, 1), 0u);
  EXPECT_EQ(store.GetLastReplayCount(WCT_HOT, 1), 0u);
  EXPECT_EQ(Marks(Tags::ST_CHAT_ASSETS), 1);
  // The answer held no private chats, so those who watch them aren't disturbed.
  EXPECT_EQ(Marks(Tags::ST_PRIVATE_CHAT), 0);

  Receive({{"as_chat",
            Value(2, ST_Asset_Chat_PB{.PrivateChatList = {talk(8, UINT32_MAX), talk(9, 1), talk(10, 0)}})}});
  // 4294967295 + 1 + 0 is 2^32. A sum in 32 bits would wrap round to 0 and hide all the new
  // messages.
  EXPECT_EQ(store.NewPrivateMessageCount(), 1ull << 32);
  EXPECT_TRUE(store.HaveNewChat(9));
  EXPECT_FALSE(store.HaveNewChat(10));
  EXPECT_EQ(store.GetMaxIndex(9), 6u);
  EXPECT_EQ(store.GetMaxIndex(7), 0u);
  // One answer makes one mark, however many talks it brings.
  EXPECT_EQ(Marks(Tags::ST_PRIVATE_CHAT_MAIL), 1);
}

}  // namespace
