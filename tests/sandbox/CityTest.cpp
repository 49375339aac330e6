// The game server's rules for the city.
#include <gmock/gmock.h>

#include "net/NW_Helper.h"
#include "protocol/Alliance.h"
#include "protocol/Hero.h"
#include "protocol/Item.h"
#include "protocol/Mail.h"
#include "protocol/Player.h"
#include "protocol/World.h"
#include "server/city/Ground.h"
#include "support/BuildPaths.h"

namespace {

using namespace Protocol;
using engine::ToText;

constexpr uint32_t camp = 1020000, hospital = 1060000, laboratory = 1070000, mine = 1090000,
                   gasWell = 1100000, road = 1200000, gemMine = 1240000, forge = 1260000, factory = 1290000;
constexpr uint32_t infantry = 3102001;

struct CityServer : testing::Test {
  using Numbers = std::map<std::string, uint64_t>;

  // Whether it is granted. What is refused must leave the account as it was.
  bool Ask(const std::string& request, const Numbers& numbers = {}, Fields fields = {}) {
    for (const auto& [name, number] : numbers) fields.emplace(name, ToText(number));
    const std::string before = account.Save();
    Answer answer;
    Rules::All().Apply(request, {fields, account, world, now, answer});
    answered.clear();
    std::string unpacked;
    const auto form = NW_Helper::DecodeDataBuffer(answer.Encode(0), unpacked);
    for (const auto& pair : form->valueList) answered[pair->key] = *pair->value;
    if (answered["status"] == Answer::Bytes(1, 4)) return true;
    EXPECT_TRUE(account.Save() == before) << request;
    return false;
  }
  bool Start(uint32_t action, uint32_t building, Numbers more = {}) {
    more.insert({{"actiontype", action}, {"buildingid", building}});
    return Ask("actionstart", more);
  }
  bool Command(uint32_t action, Numbers more = {}, const Fields& fields = {}) {
    more.emplace("actiontype", action);
    return Ask("actioncommand", more, fields);
  }
  bool Build(uint32_t type, uint32_t x, uint32_t y) {
    return Start(1, 0, {{"buildingtype", type}, {"tileid", Tile(x, y)}});
  }
  void Wait(int64_t seconds) {
    now += seconds;
    Answer answer;
    Rules::All().Apply("getdirtydata", {{}, account, world, now, answer});
  }

  static uint64_t Tile(uint32_t x, uint32_t y) { return x + 200 * y; }
  static std::string List(std::vector<uint64_t> list) {
    return engine::ToBase64(GamePBSerializer::Encode(ST_Uint64List_PB{.list = std::move(list)}));
  }

  City Now() { return {account, world, now}; }
  City::Building First(uint32_t type) {
    return Required(Now().Buildings(), &City::Building::buildingtype, type);
  }
  uint32_t Id(uint32_t type) { return First(type).buildingID; }
  City::Building Newest() { return *Now().Buildings().back(); }
  City::Job LastJob() { return *Now().Jobs().back(); }
  Numbers OfLastJob() { return {{"actionid", LastJob().actionid}}; }
  ST_CashAsset_PB Cash() { return *account.Get<ST_CashAsset_PB>("as_resource"); }
  uint64_t Infantry() {
    return Required(Now().Store<ST_UnitAsset_PB>("as_unit").units, &ST_Unit_PB::unitid, infantry).unitnum;
  }

  int64_t now = 1'700'000'000;
  World world{BuildPaths::Package()};
  Account& account = Rules::All().Enter(world, "Ann", now);
  std::map<std::string, std::string> answered;
};

TEST_F(CityServer, FoundsATownWithEveryTypeOnFreeEvenTiles) {
  City city = Now();
  for (const auto& [type, row] : world.Tables().Table("BuildingConfig"))
    EXPECT_GT(city.HighestLevel(type), 0u) << row.Text("Cname");
  for (const auto& each : city.Buildings()) {
    const bool isInYard = StandsFree(city, world, *each) && each->x % 2 == 0 && each->y % 2 == 0;
    EXPECT_EQ(isInYard, each->buildingtype != City::wallType) << each->x << ", " << each->y;
  }
  EXPECT_EQ(city.HighestLevel(City::mainBaseType), account.Get<ST_CharExp_PB>("as_charexp")->level);
}

TEST_F(CityServer, BuildsOnFreeGroundOnly) {
  const std::pair<uint32_t, uint32_t> taken[] = {{80, 46} /* a building */, {108, 50} /* the fence */,
                                                 {52, 30} /* the wall */,   {98, 22} /* a plot */,
                                                 {94, 24} /* an event */,   {80, 100'000}};
  for (const auto& [x, y] : taken) EXPECT_FALSE(Build(mine, x, y)) << x << ", " << y;
  EXPECT_FALSE(Build(road, 66, 40)) << "a statue";
  EXPECT_FALSE(Build(camp, 80, 20)) << "there is one already";
  EXPECT_FALSE(Build(5, 80, 20));

  const uint64_t metal = Cash().cash1;
  ASSERT_TRUE(Build(mine, 80, 20));
  EXPECT_EQ(Cash().cash1, metal - 100);
  EXPECT_THAT(LastJob().details, testing::ElementsAre(mine));
  Wait(19);
  EXPECT_EQ(Newest().buildinglevel, 0u);
  Wait(1);
  EXPECT_EQ(Newest().buildinglevel, 1u);
  EXPECT_TRUE(Now().Jobs().empty());
}

TEST_F(CityServer, HasTwoBuildersAndNeedsNoneForRoads) {
  EXPECT_FALSE(Start(2, Id(City::mainBaseType))) << "the wall is too low";
  EXPECT_FALSE(Start(2, Id(road))) << "it has one level";
  EXPECT_TRUE(Start(2, Id(camp)));
  EXPECT_FALSE(Start(2, Id(camp)));
  EXPECT_TRUE(Start(2, Id(forge)));
  EXPECT_FALSE(Start(2, Id(hospital)));
  EXPECT_TRUE(Build(road, 80, 20));
  EXPECT_EQ(Newest().buildinglevel, 1u);
}

TEST_F(CityServer, RaisesWallAndPlayerWithTheirBuildings) {
  EXPECT_FALSE(Start(2, Id(City::wallType)));
  ASSERT_TRUE(Ask("handleDiamondMine", {{"buildingid", Id(City::wallType)}}));
  const uint64_t power = account.Get<ST_Statistics_PB>("as_sta")->power;
  ASSERT_TRUE(Start(2, Id(City::wallType)));
  Wait(60);
  EXPECT_EQ(account.Get<ST_Statistics_PB>("as_sta")->power, power + 80);
  EXPECT_EQ(account.Get<ST_DefenseAsset_PB>("as_defense")->durable, 20000u);
  ASSERT_TRUE(Start(2, Id(City::mainBaseType)));
  Wait(60);
  EXPECT_EQ(account.Get<ST_CharExp_PB>("as_charexp")->level, 3u);
  EXPECT_FALSE(Start(201, Id(camp), {{"unittype", infantry}, {"unitnum", 100}})) << "too poor by now";
}

TEST_F(CityServer, EndsJobsEarlyForAPrice) {
  ASSERT_TRUE(Start(2, Id(camp)));
  EXPECT_TRUE(Command(1011, OfLastJob()));
  EXPECT_TRUE(LastJob().isHelped);
  EXPECT_FALSE(Command(1019, OfLastJob()));
  Wait(10);
  EXPECT_TRUE(Command(1019, OfLastJob()));
  EXPECT_EQ(First(camp).buildinglevel, 2u);

  const uint64_t gems = Cash().cash100;
  ASSERT_TRUE(Start(2, Id(forge)));
  Wait(5);
  EXPECT_TRUE(Command(1003, OfLastJob()));
  EXPECT_EQ(Cash().cash100, gems - 25);
  EXPECT_EQ(First(forge).buildinglevel, 2u);

  ASSERT_TRUE(Start(501, Id(laboratory), {{"id", 2110101}}));
  const auto use = [&](uint32_t item, uint32_t count) {
    return Command(1004, {{"actionid", LastJob().actionid}, {"itemtypeid", item}, {"itemcount", count}});
  };
  EXPECT_FALSE(use(5210001, 11)) << "he has ten";
  EXPECT_FALSE(use(5200003, 1)) << "a box of metal";
  EXPECT_TRUE(use(5210001, 1));
  EXPECT_TRUE(Now().Jobs().empty());
}

TEST_F(CityServer, GivesBackWhatACancelledJobHasCost) {
  const uint64_t metal = Cash().cash1;
  const uint32_t newest = Newest().buildingID;
  ASSERT_TRUE(Build(mine, 80, 20) && Command(1001, OfLastJob()));
  ASSERT_TRUE(Start(201, Id(camp), {{"unittype", infantry}, {"unitnum", 20}}) && Command(1006, OfLastJob()));
  EXPECT_EQ(Cash().cash1, metal);
  EXPECT_EQ(Newest().buildingID, newest);
  EXPECT_TRUE(Now().Jobs().empty());
}

TEST_F(CityServer, KeepsUnitsAndEquipmentUntilTheyAreFetched) {
  const uint64_t before = Infantry();
  EXPECT_FALSE(Start(201, Id(camp), {{"unittype", 3101001}, {"unitnum", 20}})) << "tanks";
  ASSERT_TRUE(Start(201, Id(camp), {{"unittype", infantry}, {"unitnum", 20}}));
  EXPECT_FALSE(Command(1035, {{"buildingid", Id(camp)}}));
  Wait(20);
  EXPECT_EQ(Infantry(), before);
  ASSERT_TRUE(Command(1035, {{"buildingid", Id(camp)}}));
  EXPECT_EQ(GamePBSerializer::Decode<ST_UnitAsset_PB>(answered["unit"])->units.at(0)->unitnum, 20u);
  EXPECT_EQ(Infantry(), before + 20);

  ASSERT_TRUE(Start(203, Id(hospital)));
  EXPECT_FALSE(Start(601, Id(factory), {{"id", 5400001}})) << "a piece waits";
  EXPECT_TRUE(Command(1051, {{"buildingid", Id(factory)}}));
  EXPECT_EQ(answered["equipcsvid"], Answer::Bytes(5400001, 4));
  EXPECT_TRUE(Start(601, Id(factory), {{"id", 5400001}}));
  Wait(20);
  EXPECT_EQ(Infantry(), before + 26);
  EXPECT_FALSE(Start(203, Id(hospital))) << "all are well";
  EXPECT_EQ(First(factory).equipCSVID, 5400001u);
}

TEST_F(CityServer, ResearchRaisesWhatItIsAbout) {
  const auto research = [&](uint32_t id) { return Start(501, Id(laboratory), {{"id", id}}); };
  const auto power = [&] { return account.Get<ST_Statistics_PB>("as_sta")->power; };
  EXPECT_FALSE(research(2110102)) << "the first level is still unknown";
  for (const uint32_t id : {2110101, 2110201}) {
    ASSERT_TRUE(research(id));
    Wait(30);
  }
  EXPECT_FALSE(research(2110101)) << "it is known";
  EXPECT_FALSE(research(2110102)) << "the laboratory is too low";
  ASSERT_TRUE(Start(350, Id(mine)));
  EXPECT_THAT(LastJob().details, testing::ElementsAre(660)) << "with the tower beside it";
  ASSERT_TRUE(Start(2, Id(forge)));
  EXPECT_EQ(LastJob().totaltime, 29u);
  const uint64_t before = power();
  ASSERT_TRUE(research(2120101));
  Wait(30);
  EXPECT_GT(power(), before + 80) << "the forge's level, and the tanks";
}

TEST_F(CityServer, TrapsStandInTheNextSiege) {
  constexpr uint32_t defenceCentre = 1220000, turret = 3201001;
  EXPECT_FALSE(Start(204, Id(defenceCentre), {{"unittype", infantry}, {"unitnum", 10}}));
  ASSERT_TRUE(Start(204, Id(defenceCentre), {{"unittype", turret}, {"unitnum", 10}}));
  Wait(10);
  Answer answer;
  Rules::All().Apply("gm", {{{"cmd", "raid"}}, account, world, now, answer});
  Wait(80);
  ASSERT_TRUE(Ask("getbattleinfo",
                  {{"mailid", account.Get<ST_MailAsset_PB>("as_mail")->mailList.front()->basic->mailId}}));
  const auto fight = GamePBSerializer::Decode<ST_BattleInfo_PB>(answered["battleinfo"]);
  const auto& traps = fight->defSimpleStartInfo->startUnitList.back();
  EXPECT_EQ(std::pair(traps->unitType, traps->unitCount), std::pair(8u, 10u));
}

TEST_F(CityServer, EmptiesAllMinesOfACurrencyAtOnce) {
  EXPECT_FALSE(Start(350, Id(gemMine))) << "not activated";
  ASSERT_TRUE(Start(350, Id(gasWell)) && Start(350, Id(mine)) && Start(350, Id(mine) + 1));
  EXPECT_FALSE(Start(350, Id(mine)));
  EXPECT_FALSE(Command(1003, OfLastJob()));
  const ST_CashAsset_PB before = Cash();
  Wait(30);
  ASSERT_TRUE(Ask("collectresource", OfLastJob()));
  EXPECT_EQ(answered["actionid"], Answer::Bytes(LastJob().actionid, 4));
  EXPECT_EQ(Cash().cash1, before.cash1 + 2 * 31) << "5 % from the tower beside them";
  Wait(100'000);
  ASSERT_TRUE(Ask("collectresource", OfLastJob()));
  EXPECT_EQ(Cash().cash1, before.cash1 + 2 * (31 + 630)) << "they were full";
  EXPECT_EQ(Cash().cash2, before.cash2);
  Wait(-3600);  // the computer's clock is set back
  ASSERT_TRUE(Ask("collectresource", OfLastJob()));
  EXPECT_EQ(Cash().cash1, before.cash1 + 2 * (31 + 630));

  ASSERT_TRUE(Start(2, Id(mine)));
  const uint64_t paid = Cash().cash1;
  Wait(100'000);
  ASSERT_TRUE(Ask("collectresource", OfLastJob()));
  EXPECT_GT(Cash().cash1, paid + 2 * 630) << "its new level counts at once";
}

TEST_F(CityServer, MovesAndRecyclesRowsWholeOrNotAtAll) {
  EXPECT_FALSE(Command(1027, {{"buildingid", Id(camp)}, {"tileid", Tile(80, 46)}}));
  EXPECT_FALSE(Command(1027, {{"buildingid", Id(1110000)}, {"tileid", Tile(80, 20)}}))
      << "the tower is fixed";
  EXPECT_TRUE(Command(1027, {{"buildingid", Id(camp)}, {"tileid", Tile(58, 46)}}));
  EXPECT_EQ(First(camp).y, 46u);

  ASSERT_TRUE(Build(road, 80, 20) && Build(road, 82, 20));
  const std::string row = List({Newest().buildingID - 1, Newest().buildingID});
  const auto move = [&](std::vector<uint64_t> tiles) {
    return Command(1056, {}, {{"buildingidlist", row}, {"tileidlist", List(std::move(tiles))}});
  };
  EXPECT_FALSE(move({Tile(82, 20)}));
  EXPECT_FALSE(move({Tile(82, 20), Tile(82, 18)}));
  EXPECT_TRUE(move({Tile(82, 20), Tile(84, 20)}));
  EXPECT_EQ(Newest().x, 84u);

  const uint64_t metal = Cash().cash1;
  EXPECT_FALSE(Command(1054, {}, {{"buildingidlist", List({Newest().buildingID, Id(camp)})}}));
  EXPECT_FALSE(Command(1002, {{"buildingid", Id(City::mainBaseType)}}));
  ASSERT_TRUE(Command(1054, {}, {{"buildingidlist", row}}));
  EXPECT_EQ(GamePBSerializer::Decode<ST_CashAsset_PB>(answered["reward"])->cash1, 10u);
  EXPECT_EQ(Cash().cash1, metal + 10);

  ASSERT_TRUE(Start(2, Id(camp)) && Command(1002, {{"buildingid", Id(camp)}}));
  EXPECT_TRUE(Now().Jobs().empty());
}

TEST_F(CityServer, ClearsOnePlotAfterTheOther) {
  const auto plots = Now().Events().staticEventList;
  const auto control = [&](uint32_t what, uint64_t id) {
    return Ask("maincityevent", {{"ctrl_type", what}, {"event_id", id}});
  };
  EXPECT_FALSE(control(2, plots[0]->id));
  ASSERT_TRUE(control(1, plots[0]->id));
  EXPECT_FALSE(control(1, plots[0]->id));
  EXPECT_FALSE(control(2, plots[0]->id));
  const uint64_t gas = Cash().cash2;
  Wait(30);

  City city = Now();
  city.BuildingWith(Id(City::mainBaseType)).buildinglevel = 3;  // as the second plot wants it
  city.Commit();
  Wait(0);
  EXPECT_FALSE(control(1, plots[1]->id));
  ASSERT_TRUE(control(2, plots[0]->id));
  EXPECT_EQ(Cash().cash2, gas + 800);
  EXPECT_TRUE(control(1, plots[1]->id));
  EXPECT_TRUE(Build(mine, 102, 32));

  EXPECT_TRUE(control(2, Now().Events().randomEventList.at(0)->id));
  EXPECT_THAT(Now().Events().unlockLandIDList, testing::ElementsAre(3000001u));
}

TEST_F(CityServer, CastsAStatueThatIsEnhancedOncePlaced) {
  ASSERT_TRUE(Start(205, Id(forge), {{"id", 7100001}}));
  Wait(20);
  EXPECT_FALSE(Start(205, Id(forge), {{"id", 7100001}})) << "one waits";
  const auto statue = [&] { return *Now().Statues().at(1); };
  const auto place = [&](uint32_t x, uint32_t y) {
    return Ask("handleStatue", {{"ctrl_type", 3}, {"statueID", statue().actionID}, {"x", x}, {"y", y}});
  };
  EXPECT_FALSE(place(80, 46));
  ASSERT_TRUE(place(76, 46));
  EXPECT_EQ(statue().statueStatus, 3u);
  Wait(59);
  ASSERT_TRUE(place(76, 48));
  EXPECT_NE(statue().EnhanceStartTime, 0u);
  const int64_t enhanced = Now().BonusOf("AttackBubing");
  Wait(1);
  EXPECT_EQ(statue().EnhanceStartTime, 0u);
  EXPECT_EQ(enhanced - Now().BonusOf("AttackBubing"), 500);

  const Numbers goes{{"ctrl_type", 2}, {"statueID", statue().actionID}};
  EXPECT_TRUE(Ask("handleStatue", goes));
  EXPECT_FALSE(Ask("handleStatue", goes)) << "it is gone";
}

TEST_F(CityServer, HandsOverWhatWaitsOnce) {
  const ST_CashAsset_PB before = Cash();
  for (const bool isFirst : {true, false}) {
    EXPECT_EQ(Command(1028), isFirst);
    EXPECT_EQ(Command(1012), isFirst);
    EXPECT_EQ(Ask("dailygift"), isFirst);
    EXPECT_EQ(Ask("freesupply"), isFirst);
    EXPECT_EQ(Ask("repaircity"), isFirst);
  }
  EXPECT_EQ(Cash().cash1, before.cash1 + 400 + 500);
  EXPECT_TRUE(account.Get<ST_LeagueExtra_PB>("as_leagueextra")->helpList.empty());
  Wait(24 * 3600);
  EXPECT_TRUE(Ask("dailygift") && Ask("freesupply")) << "the next day";
}

TEST_F(CityServer, LetsAHeroJoinOnceForTenBadges) {
  constexpr uint64_t boran = 4500002, mira = 4500016;
  const auto isSignUp = [&] {
    Wait(0);
    return account.Get<ST_Client_CardPool>("as_takecard")->openCardPoolList.at(0)->freeTimes > 0;
  };
  EXPECT_TRUE(isSignUp());
  EXPECT_FALSE(Ask("recruithero", {{"id", mira}})) << "too few badges";
  EXPECT_TRUE(Ask("recruithero", {{"id", boran}}));
  EXPECT_FALSE(isSignUp());
  EXPECT_FALSE(Ask("recruithero", {{"id", boran}}));
  EXPECT_EQ(account.Get<ST_HeroAsset_PB>("as_hero")->heroList.back()->id, boran);
}

TEST_F(CityServer, LetsTheWallBurnForAMinuteAfterARaid) {
  Answer answer;
  Rules::All().Apply("gm", {{{"cmd", "raid"}}, account, world, now, answer});
  for (const auto& [seconds, burns] : {std::pair{19, false}, {1, true}, {59, true}, {1, false}}) {
    Wait(seconds);
    EXPECT_EQ(account.Get<ST_DefenseAsset_PB>("as_defense")->isBurning, burns);
  }
}

}  // namespace
