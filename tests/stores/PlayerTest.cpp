#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "net/accounts/LC_AccountController.h"
#include "protocol/Account.h"
#include "protocol/Attribute.h"
#include "protocol/City.h"
#include "protocol/Common.h"
#include "protocol/Hero.h"
#include "protocol/Item.h"
#include "protocol/Player.h"
#include "protocol/Task.h"
#include "protocol/World.h"
#include "stores/StoresFixture.h"
#include "support/OutlivesEvent.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/scene/LC_Scene_World.h"

namespace {

using namespace Protocol;
using testing::ElementsAre;

struct Player : StoresFixture {
  // The main city of that level.
  static void Build(uint32_t level) {
    Receive({{"as_building",
              Value(0, ST_BuildingAsset_PB{
                           .buildings = {One(ST_Building_PB{
                               .buildingID = 1, .buildingtype = 1010000, .buildinglevel = level})}})}});
  }
  static std::shared_ptr<ST_Vector4Int_PB> Cost(int32_t kind, int32_t id, int32_t count) {
    return One(ST_Vector4Int_PB{.X = kind, .Y = id, .W = count});
  }
};

TEST_F(Player, HasANameAndACity) {
  AS_UserInfo& user = *game.m_kAS_UserInfo;
  EXPECT_THAT(std::vector({user.MaxBuildingActionCount(), user.MaxProductionActionCount(),
                           user.MaxMovingActionCount(), user.MaxResearchActionCount()}),
              ElementsAre(2, 2, 2, 1));
  EXPECT_EQ(user.MainCityTileID(), 0);
  int told = 0;
  user.OnDataChange.Add(OutlivesEvent([&] { ++told; }));
  ST_CharBasic_PB player{
      .uid = 1ull << 40, .charname = "Ann", .location = 77, .worlddataid = 9, .lordIcon = "12"};
  player.sid = 3;
  player.changeName = true;
  player.commanderInfo = One(ST_CommanderInfo_PB{.status = 2});
  Receive({{"as_charbasic", Value(2, player)}});
  EXPECT_EQ(game.GetPlayerId(), 1ull << 40);
  EXPECT_EQ(user.UserName(), "Ann");
  EXPECT_EQ(user.ServerID(), 3u);
  EXPECT_TRUE(user.IsAttackMyCity(77));
  EXPECT_TRUE(user.m_bUseChangeName);
  EXPECT_EQ(told, 1);
  EXPECT_EQ(game.m_kAS_CommanderFashion->GetInUseHeadID(), 12);
  EXPECT_FALSE(game.m_kAS_CharBasic->IsCommanderAvailable());
}

struct World : LC_Scene_World {
  void OnInit() override { m_eSceneType = SceneType::ST_WORLD; }
  void ShowScene() override {}
  using LC_Scene_World::m_bMoveCityState;
};

TEST_F(Player, SeesTheCityMoveOnTheMap) {
  auto& scenes = engine::SceneObject::New("scenes").Add<LC_SceneManager>();
  engine::SceneObject::New("tasks").Add<UT_CoroutineManager>();
  auto& world = engine::SceneObject::New("world").Add<World>();
  scenes.OnLoadScene(engine::Scenes::Active().Name());
  const auto city = std::make_shared<LC_WorldManager::WorldEntryData>();
  city->m_kSimpleDataInfo =
      One(ST_WorldDataSimpleInfo_PB{.uid = 7, .dataEntry = One(ST_Vector4Int_PB{.Y = 100001})});
  city->m_kVisibleData = &engine::SceneObject::New("city").Add<LC_WorldEntryBase>();
  LC_WorldManager::Instance()->GetWorldDataMap().Set(5, city);

  const auto place = [&] { return city->m_kVisibleData->GetTransform().Position(); };
  const auto moveTo = [](int32_t tile) {
    Receive({{"as_charbasic", Value(0, ST_CharBasic_PB{.uid = 7, .location = tile})}});
  };
  moveTo(345012);
  const engine::Vector3 first = place();
  world.m_bMoveCityState = true;
  moveTo(12345);
  EXPECT_EQ(place(), first) << "while the player chooses a place";
  EXPECT_EQ(game.m_kAS_UserInfo->MainCityTileID(), 12345);
  world.m_bMoveCityState = false;
  moveTo(12345);
  EXPECT_NE(place(), first);
  LC_WorldManager::Instance()->GetWorldDataMap().Clear();
}

TEST_F(Player, RisesWithExperience) {
  Fill(tables().m_kCSVCommandLevelUp, {{.ID = 1, .CommanderLevel = 1, .NeedEXP = 100},
                                       {.ID = 2, .CommanderLevel = 2, .NeedEXP = 300},
                                       {.ID = 3, .CommanderLevel = 3, .NeedEXP = 600}});
  for (const auto& [experience, level] :
       {std::pair(0, 1), std::pair(99, 1), std::pair(100, 2), std::pair(599, 3), std::pair(9999, 3)}) {
    Receive({{"as_charexp", Value(0, ST_CharExp_PB{.exp = static_cast<uint64_t>(experience)})}});
    EXPECT_EQ(game.m_kAS_CharExp->GetCharLevel(), level) << experience;
  }

  Fill(tables().m_kCSVVIP, {{.ID = 7, .VIPLevel = 2}, {.ID = 8, .VIPLevel = 3}});
  EXPECT_TRUE(game.m_kAS_Vip->GetIsMaxLevel());
  Receive({{"as_vip", Value(0, ST_Vip_PB{.vipID = 7})}});
  EXPECT_FALSE(game.m_kAS_Vip->GetIsMaxLevel());
  Receive({{"as_vip", Value(0, ST_Vip_PB{.vipID = 8})}});
  EXPECT_TRUE(game.m_kAS_Vip->GetIsMaxLevel());
}

TEST_F(Player, SignsInWithAnAccountThatIsStillBound) {
  LC_AccountController& accounts = *LC_AccountController::Instance();
  const struct {
    ST_Asset_Account_PB names;
    int32_t remembered, then;
  } cases[] = {{{.ttName = "t"}, 0, 3},
               {{.gamecenterName = "c"}, 0, 0},
               {{.gamecenterName = "c"}, 4, 4},
               {{.ggName = "g", .ttName = "t"}, 2, 1},
               {{}, 2, 0}};
  for (const auto& [names, remembered, then] : cases) {
    accounts.SetLastLoginAccountSDKType(remembered);
    Receive({{"as_account", Value(0, names)}});
    EXPECT_EQ(accounts.LastLoginAccountSDKType(), then) << remembered;
  }
  EXPECT_FALSE(game.m_kAS_Account->IsBoundAnySDK());
  EXPECT_EQ(Marks(LC_SemaphoreManager::ST_ASSET_ACCOUNT), 5);
}

TEST_F(Player, GetsRewardsForLevelsOfTheCity) {
  Fill(tables().m_kCSVGameConfig, {{.ID = 181, .ValueInt = 5}});
  Receive({{"as_sta", Value(0, ST_Statistics_PB{.mainCityRewardLevel = 3})}});
  for (const auto& [level, rewards] : {std::pair(4u, 0), std::pair(6u, 1)}) {
    Build(level);
    EXPECT_EQ(game.m_kAS_Statics->UnGetCityLevelRewardNum(), rewards) << level;
  }
  EXPECT_EQ(game.m_kAS_Statics->GetMinLevelLimit(), 4);
}

TEST_F(Player, GetsOffersOnceTheCityIsBigEnough) {
  Receive({{"as_blackmarket", Value(0, ST_Asset_BlackMarket_PB{.isClicked = true})},
           {"as_supply", Value(0, ST_Asset_Supply_PB{.freeTimes = 1})}});
  Build(9);
  EXPECT_FALSE(game.m_kAS_BlackMarket->NeedShowBubble()) << "no table says from which level on";
  EXPECT_FALSE(game.m_kAS_Supply->CanFreeSupply());
  Fill(tables().m_kCSVGameConfig, {{.ID = 154, .ValueInt = 3}, {.ID = 160, .ValueInt = 5}});
  for (const uint32_t level : {2, 3, 4, 5}) {
    Build(level);
    EXPECT_EQ(game.m_kAS_BlackMarket->NeedShowBubble(), level >= 3) << level;
    EXPECT_EQ(game.m_kAS_Supply->CanFreeSupply(), level >= 5) << level;
  }
}

TEST_F(Player, SeesUnlockedHeadsFirst) {
  Fill(tables().m_kCSVCommanderHead, {{.ID = 1, .Sort = 5}, {.ID = 3, .Sort = 9}, {.ID = 9, .Sort = 1}});
  Receive({{"as_commanderfashion",
            Value(0, ST_Asset_CommanderFashion_PB{.iconSkins = {One(ST_CommanderFashionInfo_PB{3, 50}),
                                                                One(ST_CommanderFashionInfo_PB{9, 60}),
                                                                One(ST_CommanderFashionInfo_PB{3, 70})}})}});
  const AS_CommanderFashion& fashion = *game.m_kAS_CommanderFashion;
  EXPECT_THAT(fashion.GetOrderedHeadIDList(), ElementsAre(9, 3, 1));
  EXPECT_EQ(fashion.GetEndTime(3), 50);
  EXPECT_EQ(fashion.GetEndTime(1), -1);
  EXPECT_EQ(fashion.GetInUseHeadID(), 1);
}

TEST_F(Player, AddsUpBonuses) {
  Fill(tables().m_kCSVBuff, {{.ID = 1, .AdditionType = 1}, {.ID = 2}, {.ID = 3}});
  Receive({{"as_attr", Value(0, ST_AttributeList_PB{
                                    .list = {One(ST_Attribute_PB{1, 7}), One(ST_Attribute_PB{2, 5}),
                                             One(ST_Attribute_PB{2, 6}), One(ST_Attribute_PB{4, 9})}})}});
  int32_t percent = 100, absolute = 200;
  game.m_kAS_Attribute->GetAttr({AtttibuteType(1), AtttibuteType(2), AtttibuteType(3), AtttibuteType(4)},
                                percent, absolute);
  EXPECT_EQ(percent, 107);
  EXPECT_EQ(absolute, 206);

  Receive({{"as_attr", Value(0, ST_AttributeList_PB{.list = {One(ST_Attribute_PB{2, INT32_MAX})}})}});
  game.m_kAS_Attribute->GetAttr({AtttibuteType(2)}, percent, absolute);
  EXPECT_EQ(absolute, INT32_MAX);
}

TEST_F(Player, IsToldWhichCashChanged) {
  std::vector<std::string> told;
  Receive({{"as_resource", Value(0, ST_CashAsset_PB{.cash1 = 100})}});
  game.m_kAS_Resource->OnDataChange.Add(OutlivesEvent([&] {
    told.push_back("marks " + std::to_string(Marks(LC_SemaphoreManager::ST_ASSET_RESOURCE_CONTENT)));
  }));
  game.m_kAS_Resource->OnCashChange.Add(OutlivesEvent([&](int32_t type, uint64_t former, uint64_t now) {
    told.push_back(std::to_string(type) + ": " + std::to_string(former) + " -> " + std::to_string(now));
  }));
  Receive({{"as_resource", Value(0, ST_CashAsset_PB{.cash1 = 100, .cash2 = 5, .cash100 = 7, .cash6 = 1})}});
  EXPECT_THAT(told, ElementsAre("marks 2", "2: 0 -> 5", "100: 0 -> 7"));

  const AS_Resource& cash = *game.m_kAS_Resource;
  EXPECT_EQ(cash.GetCash(CashType::CASH_TYPE_100), 7u);
  EXPECT_EQ(cash.GetCash(6), 0u);
  EXPECT_TRUE(cash.CashEnough({Cost(1, 1, 100), Cost(2, 7, 999)}));
  EXPECT_FALSE(cash.CashEnough({Cost(1, 1, 101)}));
  EXPECT_FALSE(cash.CashEnough({Cost(1, 6, 1)}));
}

TEST_F(Player, HasABackpack) {
  Receive({{"as_itempack",
            Value(0, ST_Asset_ItemPack_PB{.itemList = {One(ST_ItemEntry_PB{5, 3}), One(ST_ItemEntry_PB{6, 1}),
                                                       One(ST_ItemEntry_PB{5, 2})}})}});
  EXPECT_EQ(game.m_kAS_Item->GetItemCount(5), 2);
  EXPECT_EQ(game.m_kAS_Item->GetItemCount(7), 0);
  EXPECT_EQ(Marks(LC_SemaphoreManager::ST_ITEM_STRUCT), 2);
  EXPECT_EQ(Marks(LC_SemaphoreManager::ST_ITEM_ENTRY), 1);
  EXPECT_EQ(Marks(LC_SemaphoreManager::ST_ASSET_BACK_PACK), 1);
}

TEST_F(Player, CollectsWhatOthersSent) {
  const auto cash = One(ST_CashAsset_PB{.cash2 = 300, .cash5 = 50, .cash100 = 900});
  Receive({{"as_market", Value(0, ST_MarketAsset_PB{.needReceive = {One(ST_Market_PB{.resource = cash}),
                                                                    One(ST_Market_PB{})}})}});
  std::vector<std::string> list;
  for (const auto& each : game.m_kAS_Market->NeedReceivedList())
    list.push_back(std::to_string(each->X) + " " + std::to_string(each->Y) + " " + std::to_string(each->W));
  EXPECT_THAT(list, ElementsAre("1 2 300", "1 5 50"));
}

TEST_F(Player, WaitsForCardsAndOnlineRewards) {
  time.SetServerTime(100000);
  Receive(
      {{"as_takecard",
        Value(0, ST_Client_CardPool{.openCardPoolList = {
                                        One(ST_CardPool_basic{.cardPoolID = 1}),
                                        One(ST_CardPool_basic{.cardPoolID = 2, .freeOpenTime = 100000}),
                                        One(ST_CardPool_basic{.cardPoolID = 3, .freeOpenTime = 99999})}})}});
  for (const auto& [pool, waits] :
       {std::pair(1, false), std::pair(2, true), std::pair(3, false), std::pair(4, true)})
    EXPECT_EQ(game.m_kAS_CardPool->IsInCDTime(pool), waits) << pool;

  Fill(tables().m_kCSVRegister, {{.ID = 4, .Time = 3000}});
  const struct {
    uint64_t started;
    uint32_t counted;
    int32_t left;
  } cases[] = {{99000, 600, 1400}, {100500, 0, 3000}, {100500, 4000, 0}};
  for (const auto& [started, counted, left] : cases) {
    Receive({{"as_sign_in", Value(0, ST_SignInAsset_PB{.id = 4, .startTime = started, .accTime = counted})}});
    EXPECT_EQ(game.m_kAS_DailyAward->GetLeftTime(), left) << started;
  }
  EXPECT_FALSE(game.m_kAS_DailyAward->CanOlineAwardGet()) << "without the building that gives it";
  Receive(
      {{"as_building",
        Value(0, ST_BuildingAsset_PB{.buildings = {One(ST_Building_PB{
                                         .buildingID = 8, .activated = true, .buildingtype = 1250000})}})}});
  EXPECT_TRUE(game.m_kAS_DailyAward->CanOlineAwardGet());
  EXPECT_FALSE(game.m_kAS_DailyAward->CanShowUI());
  Receive({{"as_sign_in", Value(0, ST_SignInAsset_PB{.popDailyLogin = 1})}});
  EXPECT_TRUE(game.m_kAS_DailyAward->CanShowUI());
}

TEST_F(Player, CountsWelfareRewards) {
  time.SetServerTime(100000);
  constexpr uint64_t aDayAgo = 100000 - 86400;
  ST_Asset_BoonCenter_PB boons;
  boons.payFirst = One(ST_BoonPayFirst_PB{});
  boons.payFirst->statue = 1;
  boons.durations = One(ST_BoonDuration_PB{});
  boons.durations->datas = {One(ST_BoonDurationData_PB{1, 5, aDayAgo}),
                            One(ST_BoonDurationData_PB{2, 5, aDayAgo - 1}),
                            One(ST_BoonDurationData_PB{3, 0, 1})};
  boons.dalies = One(ST_BoonDaily_PB{});
  boons.dalies->datas = {One(ST_BoonDailyData_PB{1, 0}), One(ST_BoonDailyData_PB{2, 0}),
                         One(ST_BoonDailyData_PB{3, 1})};
  boons.funds = {One(
      ST_BoonFund_PB{.boonID = 9, .datas = {One(ST_BoonFundData_PB{1, 0}), One(ST_BoonFundData_PB{2, 2})}})};
  Receive({{"as_userboons", Value(0, boons)}});
  const struct {
    BoonLogicType type;
    int32_t child, count;
  } cases[] = {{BoonLogicType::BLT_PayFirst, -1, 1},     {BoonLogicType::BLT_PaySecond, -1, 0},
               {BoonLogicType::BLT_TimeDuration, -1, 1}, {BoonLogicType::BLT_DailyBoon, -1, 2},
               {BoonLogicType::BLT_DailyBoon, 2, 1},     {BoonLogicType::BLT_DailyBoon, -2, 0},
               {BoonLogicType::BLT_Funding, 9, 1},       {BoonLogicType::BLT_Funding, 8, 0},
               {BoonLogicType::BLT_SignIn, -1, 0}};
  for (const auto& [type, child, count] : cases)
    EXPECT_EQ(game.m_kAS_Walfare->UnGetRewardNum(type, child), count) << int(type) << " of " << child;
  game.m_kAS_Walfare->ReUse();
  EXPECT_EQ(game.m_kAS_Walfare->UnGetRewardNum(BoonLogicType::BLT_PayFirst, -1), 0);
}

}  // namespace
