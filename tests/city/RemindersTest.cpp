#include "city/BuildingsFixture.h"
#include "city/reminders/LC_HotRemindLogicFactory.h"
#include "city/reminders/LC_HotRemindManager.h"
#include "protocol/Item.h"
#include "stores/AllStores.h"

namespace {

using testing::ElementsAre;
using Reply = LC_HotRemindLogicBase::Answer;
using enum HotRemindDefine::RemindLogicStandard;
using enum HotRemindDefine::RemindLogicType;

struct RemindersTest : BuildingsFixture {
  RemindersTest() {
    Run(R"(reminders, told = LC_HotRemindManager.Instance, {}
           logic, both = HotRemindDefine.RemindLogicType, HotRemindDefine.RemindLogicStandard.RTT_BOTH
           function Note(id, result, number) told[#told + 1] = id - last .. (result and "+" or "-") .. number end
           function Remind(callback)
             return reminders:RegistRemind(HotRemindDefine.NotifyType.RT_TALENT, logic.RLT_TALENT_POINT, both,
                                           false, nil, callback, nil)
           end
           last = Remind(nil)
           reminders:UnregistRemind(last))");
  }

  // Since the last time. Ids count from 1 in each test.
  std::string Told() {
    LC_HotRemindManager::Instance()->UpdateLogic(++seconds);
    return Run("local all = table.concat(told, ' '); told = {}; return all").Text();
  }
  static void GivePoints(uint32_t points) {
    Tell("as_telent", Protocol::ST_TalentAsset_PB{.canUsePoint = points});
  }
  static Reply Ask(HotRemindDefine::RemindLogicType type, const engine::Value::List& arguments = {},
                   HotRemindDefine::RemindLogicStandard standard = RTT_BOTH) {
    return LC_HotRemindLogicFactory::FindLogic(type)->Calculate(standard, arguments);
  }

  const LC_DBManager& tables = *LC_DBManager::Instance();
  float seconds = 0;
};

TEST_F(RemindersTest, FollowTheirStoresUntilTheyAreEnded) {
  Run(R"(Remind(Note)
         local group = reminders:GetEmptyGroupData()
         group:AddData(logic.RLT_TALENT_POINT, both, {})
         group:AddData(logic.RLT_TALENT_POINT, both, {})
         group:AddData(logic.RLT_FREE_QUEUE, HotRemindDefine.RemindLogicStandard.RTT_NUM_TIPS, {})
         reminders:RegisterRemindGroup(group, true, nil, Note))");
  EXPECT_EQ(Told(), "2-5") << "three queues, and one each for the two kinds of buildings";
  GivePoints(4);
  EXPECT_EQ(Told(), "1+4 2+9");
  RunJobs({{1, 206, 1}, {2, 204, 2}});
  EXPECT_EQ(Told(), "2+8");

  Run("reminders:UnregisterRemindGroup(last + 2)");
  GivePoints(0);
  EXPECT_EQ(Told(), "1-0");
  log.clear();
  Run(R"(reminders:UnregistRemind(last + 1)
         reminders:UnregistRemind(last + 1)
         reminders:UnregisterRemindGroup(last + 2))");
  GivePoints(1);
  EXPECT_EQ(Told(), "");
  EXPECT_THAT(log, ElementsAre(testing::HasSubstr("remind group id:")));
}

TEST_F(RemindersTest, CountAnewWhenAnythingChangesThatTheyDependOn) {
  const auto watch = [this](const std::string& stores, const std::string& type) {
    Told();
    Run("reminders:UnregistRemind(last); last = reminders:RegistRemind(HotRemindDefine.NotifyType." + stores +
        ", logic." + type + ", both, true, nil, Note, nil)");
    return Told();
  };
  Fill(tables.m_kCSVTechnologyLeveluUp, {{.ID = 2131501, .FuncType = 7}});
  RunJobs({{1, 501, 1}});
  EXPECT_EQ(watch("RT_FREE_QUEUE", "RLT_FREE_QUEUE"), "1+4");
  NW_DataForm answer;
  answer.AddEntry("as_localaction", NW_Helper::SerializeInt32(0));
  answer.AddEntry("as_research", NW_Helper::SerializeInt32(0) +
                                     GamePBSerializer::Encode(Protocol::ST_ResearchEntryList_PB{
                                         .entryList = {One(Protocol::ST_Research_PB{.rID = 2131501})}}));
  NW_HandlerManager::UpdateAssets(answer, nullptr);
  EXPECT_EQ(Told(), "0+5 0+6") << "with the job's end and the new technology";

  Fill(tables.m_kCSVEquipment, {{.ID = 100, .SubType = 403, .Level = 5}});
  Fill(tables.m_kCSVCommandLevelUp, {{.ID = 1, .CommanderLevel = 5}});
  Tell("as_commanderequip", Protocol::ST_Asset_CommanderEquipInfo{.unLockPos = {3}});
  Tell("as_factorypackage", Protocol::ST_Asset_FactoryPackage{
                                .equipList = {One(Protocol::ST_EquipBasic{.uid = 1, .csvid = 100})}});
  EXPECT_EQ(watch("RT_EQUIPMENT", "RLT_EQUIP_CANWEAR"), "1-0");
  Tell("as_charexp", Protocol::ST_CharExp_PB{});
  EXPECT_EQ(Told(), "0+0") << "the player's new level";

  Fill(tables.m_kCSVGameConfig, {{.ID = 181, .ValueInt = 2}});
  EXPECT_EQ(watch("RT_WALFARE", "RTL_WALFARE_MAIN_CITY_LEVEL"), "1-0");
  Receive({{1, baseType, 30, 30, 2}, {4, 1250000, 2, 2}});
  EXPECT_EQ(Told(), "0+1") << "the city's new level";

  Fill(tables.m_kCSVRegister, {{.ID = 1, .Time = 60}});
  time.SetServerTime(5000);
  Tell("as_sign_in", Protocol::ST_SignInAsset_PB{.id = 1, .startTime = 5000});
  EXPECT_EQ(watch("RT_WALFARE", "RTL_WALFARE_ONLINE"), "1-0");
  EXPECT_EQ(Told(), "") << "nothing has changed";
  time.SetServerTime(5060);
  EXPECT_EQ(Told(), "0+1") << "its time is up";
}

TEST_F(RemindersTest, CallbacksMayEndAndAddRemindersOrFail) {
  Run(R"(Remind(function(id)
           reminders:UnregistRemind(id)
           reminders:UnregistRemind(id + 1)
           Remind(Note)
         end)
         Remind(Note)
         Remind(function() error("broken") end)
         Remind(Note))");
  GivePoints(1);
  EXPECT_EQ(Told(), "4+1");
  GivePoints(2);
  EXPECT_EQ(Told(), "4+2 5+2");
}

TEST_F(RemindersTest, TellOnlyWhatIsAsked) {
  GivePoints(3);
  EXPECT_EQ(Ask(RLT_TALENT_POINT, {}, RTT_SIMPLE_TIPS), (RemindAnswer{true, 0}));
  EXPECT_EQ(Ask(RLT_TALENT_POINT, {}, RTT_NUM_TIPS), (RemindAnswer{false, 3}));
  EXPECT_EQ(Ask(RLT_LEAGUE_EXIST), (RemindAnswer{true, 1}));
  EXPECT_EQ(Ask(RLT_LEAGUE_WAR), Reply()) << "the player is in no alliance";
  EXPECT_EQ(Ask(RLT_FREE_QUEUE, {}, RTT_NONE), RemindAnswer());
  EXPECT_EQ(Ask(RLT_TASK_ACTIVE_REWARD, {}, RTT_NONE), Reply());
  EXPECT_EQ(Ask(RLT_TALENT_POINT, {}, RTT_NONE), Reply());
  EXPECT_FALSE(LC_HotRemindManager::Instance()->CalculateLogic(RLT_ITEM_NEW));
  EXPECT_THAT(log, ElementsAre("Unknow calculation standard enum.",
                               "Can not found Remind Logic Base. Logic Type=RLT_ITEM_NEW"));
}

TEST_F(RemindersTest, CountWhatHeroesCanDo) {
  const auto hero = [](int32_t id, const char* cost) {
    return CF_HeroList::DataEntry{.ID = id, .SyntheticQuantity = cost, .HeroRankType = 1};
  };
  Fill(tables.m_kCSVHeroList,
       {hero(1, ""), hero(2, ""), hero(3, ""), hero(4, "2 50 0 2"), hero(5, "2 50 0 3")});
  Fill(tables.m_kCSVHeroRank, {{.ID = 1, .RankType = 1, .Rank = 1, .RankEquip = "2 50 0 1|2 51 0 1"}});
  Fill(tables.m_kCSVHeroStar, {{.ID = 1, .HeroID = 2, .StarMaterial = "2 50 0 2"}});
  Fill(tables.m_kCSVItemList, {{.ID = 50}, {.ID = 51, .EquipLevelLimit = 5}});
  LC_DBHelper::Instance()->Init();
  Protocol::ST_Asset_ItemPack_PB pack;
  for (const uint32_t item : {50, 51})
    pack.itemList.push_back(One(Protocol::ST_ItemEntry_PB{.itemId = item, .itemNum = 2}));
  Tell("as_itempack", pack);
  Protocol::ST_HeroAsset_PB heroes;
  const auto own = [&](uint32_t id, uint32_t level, std::vector<uint32_t> equipment) {
    auto& entry = *heroes.heroList.emplace_back(One(Protocol::ST_HeroEntry_PB{.id = id}));
    entry.level = level;
    entry.rank = 1;
    entry.equipments = std::move(equipment);
  };
  own(1, 5, {});
  own(2, 4, {0, 0});
  own(3, 5, {50, 51});
  Tell("as_hero", heroes);

  EXPECT_EQ(Ask(RLT_ITEM_HERO_CAN_EQUIP), RemindAnswer::Count(3));
  EXPECT_EQ(Ask(RLT_ITEM_HERO_CAN_EQUIP, {"2"}), RemindAnswer::Count(1));
  EXPECT_EQ(Ask(RLT_ITEM_HERO_CAN_EQUIP, {9}), RemindAnswer());
  EXPECT_EQ(Ask(RLT_ITEM_HERO_CAN_RAISERANK), RemindAnswer::Count(2));
  EXPECT_EQ(Ask(RLT_ITEM_HERO_CAN_EVOLUTION), RemindAnswer::Count(1));
  EXPECT_EQ(Ask(RLT_ITEM_HERO_CAN_RECRUIT), RemindAnswer::Count(1));
  EXPECT_EQ(Ask(RLT_ITEM_HERO_CAN_RECRUIT, {5.0}), RemindAnswer());
  EXPECT_EQ(Ask(RLT_ITEM_HERO_CAN_RECRUIT, {1}), Reply()) << "the player has that one";
}

TEST_F(RemindersTest, CountWhatCanBeBuilt) {
  Fill(tables.m_kCSVBuildingConfig, {{.ID = 1, .TagType = 1},
                                     {.ID = 2, .TagType = 2},
                                     {.ID = 3, .TagType = 2, .IsDisuse = 1},
                                     {.ID = 4, .TagType = 2},
                                     {.ID = 5},
                                     {.ID = campType, .TagType = 1}});
  const auto first = [](int32_t type, const char* cost = "") {
    return CF_BuildingLevelUp::DataEntry{.ID = type, .BuildingType = type, .AssetsRequire = cost};
  };
  Fill(tables.m_kCSVBuildingLevelUp,
       {first(1), first(2), first(3), first(4, "1 1 0 10"), first(5), first(campType)});
  LC_DBHelper::Instance()->Init();
  EXPECT_EQ(Ask(RLT_CAN_BUILD_BUILDING), RemindAnswer::Count(2));
  EXPECT_EQ(Ask(RLT_CAN_BUILD_BUILDING, {"2"}), RemindAnswer::Count(1));
  EXPECT_TRUE(LC_HotRemindManager::Instance()->CalculateLogic(RLT_CAN_BUILD_BUILDING));
  Run("reminders:RegistRemind(HotRemindDefine.NotifyType.RT_BUILDING, logic.RLT_CAN_BUILD_BUILDING, "
      "both, false, nil, Note, nil)");
  Tell("as_resource", Protocol::ST_CashAsset_PB{.cash1 = 10});
  EXPECT_EQ(Told(), "1+3") << "the player can pay for another one";
}

}  // namespace
