// How the stores take their values out of answers, whatever those hold.

#include "engine/codecs/Text.h"
#include "protocol/Alliance.h"
#include "protocol/City.h"
#include "protocol/Hero.h"
#include "protocol/Item.h"
#include "protocol/Player.h"
#include "protocol/Spy.h"
#include "protocol/Task.h"
#include "protocol/War.h"
#include "protocol/World.h"
#include "stores/StoresFixture.h"
#include "support/OutlivesEvent.h"
#include "util/LC_Helper.h"

namespace {

using namespace Protocol;
using testing::ElementsAre;

// The tests follow the count of unit 1 to see which of several values a store has taken.
struct Updates : StoresFixture {
  // A value that can be told from others by its number.
  static std::string Supplies(int32_t version, uint32_t count) {
    return Value(version, ST_UnitAsset_PB{.units = {One(ST_Unit_PB{.unitid = 1, .unitnum = count})}});
  }
  // Gives 0 both for a missing entry and for a count of 0, so the tests send counts above 0.
  int32_t Held() const {
    const AS_Unit::DataEntry* entry = game.m_kAS_Unit->FindDataEntry(1);
    return entry ? entry->m_iCount : 0;
  }
};

TEST_F(Updates, AreJudgedByTheirVersion) {
  // Each version meets a store that holds version 5. An equal or newer one is taken and an older
  // one refused, except that 0 and 1 are always taken. A negative one isn't.
  const struct {
    int32_t version;
    bool isTaken;
  } cases[] = {{3, false}, {5, true}, {6, true}, {0, true}, {1, true}, {-1, false}};
  for (const auto& [version, isTaken] : cases) {
    // Each case needs fresh stores: the 6 taken in the third would otherwise refuse the 5 that
    // opens the fourth.
    game._initAssets();
    Receive({{"as_unit", Supplies(5, 50)}});
    Receive({{"as_unit", Supplies(version, 7)}});
    EXPECT_EQ(Held(), isTaken ? 7 : 50) << version;
  }
}

TEST_F(Updates, ChangeNothingWhenTheyAreTooShortForAVersion) {
  Receive({{"as_unit", Supplies(5, 50)}});
  // A version takes four bytes. Had these three been read as version 0, the 4 that follows would
  // be taken and Held would be 40.
  Receive({{"as_unit", std::string(3, '\0')}});
  Receive({{"as_unit", Supplies(4, 40)}});
  EXPECT_EQ(Held(), 50);
}

TEST_F(Updates, CanBeForced) {
  Receive({{"as_unit", Supplies(5, 50)}});
  // Force lets the older 3 in, and 3 is then the version to beat: without force, 2 is refused
  // again. It holds for one answer only, and it doesn't help a negative version.
  Receive({{"force", ""}, {"as_unit", Supplies(3, 30)}});
  EXPECT_EQ(Held(), 30);
  EXPECT_FALSE(NW_HandlerManager::m_bResetAssetVersion);
  Receive({{"as_unit", Supplies(2, 20)}});
  EXPECT_EQ(Held(), 30);
  Receive({{"force", ""}, {"as_unit", Supplies(-1, 10)}});
  EXPECT_EQ(Held(), 30);
}

// Answers are handled in the order in which they arrive, so older values are normal.
TEST_F(Updates, EmptyNoStoreWhenTheyAreOlderOrUnreadable) {
  const auto cash = One(ST_CashAsset_PB{.cash1 = 5});
  const auto attribute = One(ST_Attribute_PB{.type = 5, .value = 7});
  Fill(tables().m_kCSVGameConfig, {{.ID = 154}, {.ID = 160}});
  // isHeld must be false for a store without values and true once message has arrived, since the
  // loop below checks both.
  const struct {
    const char* key;
    std::string message;
    std::function<bool()> isHeld;
  } cases[] = {
      {"as_attr", Value(6, ST_AttributeList_PB{.list = {attribute}}),
       [&] { return game.m_kAS_Attribute->GetAttr(5) == 7; }},
      {"as_sta", Value(6, ST_Statistics_PB{.reportedTimes = 3}),
       [&] { return game.m_kAS_Statics->GetReportedTimes() == 3; }},
      {"as_commanderfashion",
       Value(6, ST_Asset_CommanderFashion_PB{.iconSkins = {One(ST_CommanderFashionInfo_PB{.id = 4})}}),
       [&] { return game.m_kAS_CommanderFashion->IsHeadFashionUnlock(4); }},
      {"as_market", Value(6, ST_MarketAsset_PB{.needReceive = {One(ST_Market_PB{.resource = cash})}}),
       [&] { return game.m_kAS_Market->NeedReceived(); }},
      {"as_takecard",
       Value(6, ST_Client_CardPool{.openCardPoolList = {One(
                                       ST_CardPool_basic{.cardPoolID = 2, .freeTimes = 1})}}),
       [&] { return game.m_kAS_CardPool->GetFreeOpenTimes(2) == 1; }},
      {"as_sign_in", Value(6, ST_SignInAsset_PB{.dailyLoginId = 1}),
       [&] { return game.m_kAS_DailyAward->CanDailyAwardGet(); }},
      {"as_supply", Value(6, ST_Asset_Supply_PB{.freeTimes = 1}),
       [&] { return game.m_kAS_Supply->CanFreeSupply(); }},
      {"as_blackmarket", Value(6, ST_Asset_BlackMarket_PB{.isClicked = true}),
       [&] { return game.m_kAS_BlackMarket->NeedShowBubble(); }},
      {"as_unit", Supplies(6, 100), [&] { return Held() == 100; }},
      {"as_hospital", Supplies(6, 100), [&] { return game.m_kAS_InjuredUnit->GetInjuredUnitCount() == 100; }},
      {"as_localaction",
       Value(6, ST_LocalActionAsset_PB{.actionList = {One(
                                           ST_LocalActionEntry_PB{.actionid = 5, .actiontype = 2})}}),
       [&] { return bool(game.m_kAS_LocalAction->FindAction(5)); }},
      {"as_main_city_event",
       Value(6, ST_MainCityEventAsset_PB{.randomEventList = {One(ST_MainCityEvent_PB())}}),
       [&] { return !game.m_kAS_MainCityEvent->randomEventList.empty(); }},
      {"as_leagueversion", Value(6, ST_League_IndependData_Version_PB{.UnreadMessgaeCount = 3}),
       [&] { return game.m_kAS_LeagueVersion->m_uiUnreadLeagueMessageCount == 3; }},
      {"as_radar", Value(6, ST_RadarAsset_PB{.radarList = {One(ST_BaseEarlyWarningReport_PB())}}),
       [&] { return game.m_kAS_Radar->HaveRadarList(); }},
      {"as_miraclewar", Value(6, ST_Asset_MiracleWar_PB{.titleID = 3}),
       [&] { return game.m_kAS_MiracleWar->m_titleID == 3; }},
  };
  for (const auto& [key, message, isHeld] : cases) {
    EXPECT_FALSE(isHeld()) << key;
    Receive({{key, message}});
    EXPECT_TRUE(isHeld()) << key;
    // A bare version is a valid message in which no field is set. At 5 it is older than 6 and
    // ignored; at 8 the same bytes are taken and empty the store. So it is the version that
    // protects the store here, not the missing content.
    Receive({{key, NW_Helper::SerializeInt32(5)}});
    EXPECT_TRUE(isHeld()) << key << ", older";
    Receive({{key, Unreadable(7)}});
    EXPECT_TRUE(isHeld()) << key << ", unreadable";
    Receive({{key, message}});
    Receive({{key, NW_Helper::SerializeInt32(8)}});
    EXPECT_FALSE(isHeld()) << key << ", newer and empty";
  }
}

TEST_F(Updates, ReachEveryStoreThoughOneFails) {
  // The listener throws while as_unit is being handled. The stores after it must still get their
  // values, and the force flag must be cleared, or later answers would be forced as well.
  game.m_kAS_Unit->AddNotify([] { throw std::runtime_error("broken"); });
  Receive({{"force", ""},
           {"as_unit", Supplies(6, 100)},
           {"as_prison", Value(1, ST_PrisonAsset_PB{.heroList = {One(ST_Prison_PB{.heroId = 1})}})},
           {"as_charbasic", Value(1, ST_CharBasic_PB{.commanderInfo = One(ST_CommanderInfo_PB{})})}});
  EXPECT_EQ(game.m_kAS_Prison->Capacity(), 1);
  EXPECT_TRUE(game.m_kAS_CharBasic->IsCommanderAvailable()) << "the last of all";
  EXPECT_FALSE(NW_HandlerManager::m_bResetAssetVersion);
}

TEST_F(Updates, AreToldToEachListenerOnce) {
  std::vector<std::string> told;
  AS_Unit* store = game.m_kAS_Unit;
  // Declared before they are set, because each listener names itself in its own body. The list
  // below holds copies, and RemoveNotify still recognises them by the original.
  AS_Base::Listener first, second;
  first = OutlivesEvent([&] {
    told.push_back("first");
    store->RemoveNotify(first);
  });
  // Removing and adding itself during a call must not bring a second call in the same round, which
  // could go on for ever. It does stay for the next answer.
  second = OutlivesEvent([&] {
    told.push_back("second");
    store->RemoveNotify(second);
    store->AddNotify(second);
  });
  for (const auto& listener : {first, second, second}) store->AddNotify(listener);
  Receive({{"as_unit", Supplies(1, 1)}});
  EXPECT_THAT(told, ElementsAre("first", "second"));
  Receive({{"as_unit", Supplies(1, 1)}});
  EXPECT_THAT(told, ElementsAre("first", "second", "second"));
}

TEST_F(Updates, AreToldByEveryStore) {
  // Names are struck off as their stores speak up, so a failure lists the stores that no entry
  // reached. The listeners capture name by value, as it is gone when they are called.
  std::set<std::string> silent;
  ForEachStore([&]<class, auto field>(const char* name, const char*) {
    silent.insert(name);
    (game.*field)->AddNotify(OutlivesEvent([&silent, name] { silent.erase(name); }));
  });
  NW_DataForm answer;
  // The pieces are joined into one string, so each but the last needs the space at its end;
  // without it, "colony" and "itempack" would become one name.
  const std::string_view parts =
      "charbasic resource building localaction globalaction unit teamconf research mail colony "
      "itempack hospital league leagueextra chat hero prison charexp achievement activitytask "
      "dispatchtask vip market main_city_event statue radar takecard commanderfashion "
      "beginner_tutorial telent sign_in attr sta killwildmonster account miraclewar leagueversion "
      "blackmarket leaguebox supply defense maincityskin userboons userchapters factorypackage "
      "maplist";
  for (const std::string_view part : engine::Split(parts, ' '))
    answer.AddEntry(engine::Concat("as_", part), NW_Helper::SerializeInt32(1));
  NW_HandlerManager::UpdateAssets(answer, nullptr);
  EXPECT_THAT(silent, testing::IsEmpty());

  const NW_DataForm nothing;
  EXPECT_FALSE(game.m_kAS_Unit->ParseResponData(nothing));
  EXPECT_TRUE(game.m_kAS_LeagueVersion->ParseResponData(nothing)) << "it alone";
}

TEST_F(Updates, AreCountedForThoseWhoLookNowAndThen) {
  using Tags = LC_SemaphoreManager;
  LC_Helper::MarkSemaphore(Tags::ST_WORLD_DATA_ENTRY, 7);
  LC_Helper::MarkSemaphore(Tags::ST_WORLD_DATA_ENTRY, 7);
  EXPECT_EQ(Marks(Tags::ST_WORLD_DATA_ENTRY, 7), 2);
  EXPECT_EQ(Marks(Tags::ST_WORLD_DATA_ENTRY, 8), 0);

  // late is copied before opened.Init() brings opened up to the current count of 2, so only late
  // still has a change to see. Check(false) just looks, while Check(true) also takes the count
  // over, which is why the same question then gives false.
  LC_Semaphore opened(Tags::ST_WORLD_DATA_ENTRY, 7, 0), late = opened, never(Tags::ST_NONE, 0, 0);
  opened.Init();
  EXPECT_FALSE(opened.Check(true));
  EXPECT_TRUE(late.Check(false));
  EXPECT_TRUE(late.Check(true));
  EXPECT_FALSE(late.Check(true));
  EXPECT_FALSE(never.Check(true));

  // Each Check(true) of a group reports one changed member, in the order in which they were added,
  // so two marks need two calls. When nothing is left, the flag keeps the last tag reported.
  LC_SemaphoreGroup group;
  for (const int32_t tag : {Tags::ST_CHAT_CHANNEL_VERSION, Tags::ST_CHAT_CHANNEL_TITLE}) {
    group.AddSemaphore(std::make_shared<LC_Semaphore>(tag, 0, 0));
    LC_Helper::MarkSemaphore(tag);
  }
  for (const int32_t tag : {Tags::ST_CHAT_CHANNEL_VERSION, Tags::ST_CHAT_CHANNEL_TITLE}) {
    EXPECT_TRUE(group.Check(true));
    EXPECT_EQ(group.pro_ChechedFlag(), tag);
  }
  EXPECT_FALSE(group.Check(true));
  EXPECT_EQ(group.pro_ChechedFlag(), Tags::ST_CHAT_CHANNEL_TITLE);

  // Init starts the counts over while late still stands at 3. That alone is no change to late, but
  // the next mark is, although it brings the count only to 1.
  late.m_iVersion = 3;
  Tags::Instance()->Init();
  EXPECT_FALSE(late.Check(true));
  LC_Helper::MarkSemaphore(Tags::ST_WORLD_DATA_ENTRY, 7);
  EXPECT_TRUE(late.Check(true));
}

TEST_F(Updates, AreToldToEveryListenerThoughOneFails) {
  const auto fail = [] { throw std::runtime_error("broken"); };
  int told = 0;
  // The failing listeners go first, so the others are reached only if the exception is caught for
  // each listener. A store has two ways to listen, AddNotify and OnDataChange, and both are tried,
  // which makes 2.
  game.m_kAS_Unit->AddNotify(fail);
  game.m_kAS_Unit->AddNotify(OutlivesEvent([&] { ++told; }));
  game.m_kAS_Resource->OnDataChange.Add(fail);
  game.m_kAS_Resource->OnDataChange.Add(OutlivesEvent([&] { ++told; }));
  Receive({{"as_unit", Supplies(1, 1)}, {"as_resource", Value(1, ST_CashAsset_PB{.cash1 = 5})}});
  EXPECT_EQ(told, 2);
  EXPECT_EQ(Marks(LC_SemaphoreManager::ST_ASSET_RESOURCE_CONTENT), 1);
}

TEST_F(Updates, KeepTheVersionWhenTheyAreUnreadable) {
  Receive({{"as_unit", Supplies(5, 50)}});
  // If 1000 were remembered, the 6 after it would seem old, and the store would stay at 50.
  Receive({{"as_unit", Unreadable(1000)}});
  Receive({{"as_unit", Supplies(6, 60)}});
  EXPECT_EQ(Held(), 60);
}

}  // namespace
