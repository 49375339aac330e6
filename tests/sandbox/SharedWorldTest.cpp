// The game server's rules for the world map, marches and alliances.
#include <gmock/gmock.h>

#include "engine/codecs/Compression.h"
#include "protocol/Alliance.h"
#include "protocol/Mail.h"
#include "protocol/Player.h"
#include "server/Neighbours.h"
#include "server/city/City.h"
#include "server/world/Marches.h"
#include "support/BuildPaths.h"

namespace {

using namespace Protocol;
using engine::ToText;
using testing::Contains;
using testing::Not;

constexpr uint32_t infantry = 3102001, station = 401, attack = 402, gather = 403, garrison = 405, spy = 462;
constexpr uint32_t speedUp = 1004, recall = 1005;

struct SharedWorld : testing::Test {
  using Numbers = std::map<std::string, uint64_t>;

  template <class M>
  static Fields With(const std::string& name, const M& message) {
    return {{name, engine::ToBase64(GamePBSerializer::Encode(message))}};
  }
  // Whether it is granted.
  bool Ask(Account& who, const std::string& request, const Numbers& numbers = {}, Fields fields = {}) {
    for (const auto& [name, number] : numbers) fields.emplace(name, ToText(number));
    Answer answer;
    Rules::All().Apply(request, {fields, who, world, now, answer});
    std::string bytes = answer.Encode(0);
    bytes = bytes[3] == '\xAB' ? engine::Unpack(engine::Packing::Gzip, bytes.substr(4), 1 << 20)
                               : bytes.substr(4);
    answered.clear();
    for (const auto form = GamePBSerializer::Decode<ST_ResponForm_PB>(bytes);
         const auto& pair : form->valueList)
      answered[pair->key] = pair->value.value_or("");
    return answered["status"] == Answer::Bytes(1, 4);
  }
  template <class M>
  M Answered(const std::string& key) {
    return *GamePBSerializer::Decode<M>(answered.at(key));
  }
  void Wait(int64_t seconds) {
    now += seconds;
    Ask(ann, "getdirtydata");
  }

  std::vector<uint64_t> Window(Account& who, Tile middle, const std::string& request = "getworldinfo") {
    Ask(who, request, {{"tileid", middle.Id()}, {"width", 15}, {"height", 15}});
    std::vector<uint64_t> ids;
    for (const auto& each : Answered<ST_WorldDataVersionList_PB>("dataidlist").list) ids.push_back(each->id);
    return ids;
  }
  Land::Entry First(int32_t kind, Tile near = Land::firstHome) {
    for (const Land::Entry& entry : land.Within(near.Square(1).Grown(15)))
      if (entry->simpleEntry->dataEntry->Y == kind) return entry;
    throw std::runtime_error("no " + ToText(kind));
  }
  static Tile TileOf(const Land::Entry& entry) { return Tile::Of(entry->simpleEntry->tileId); }

  // Null when it is refused.
  std::shared_ptr<March> Send(Account& who, uint32_t type, Tile target, uint64_t count = 50) {
    ST_UnitAsset_PB troops;
    if (count) AddUnits(troops, infantry, count);
    const bool isGranted =
        Ask(who, "actionstart", {{"actiontype", type}, {"endid", target.Id()}}, With("asset", troops));
    return isGranted ? MarchesOf(world).back() : nullptr;
  }
  bool Command(Account& who, uint32_t command, uint64_t id) {
    return Ask(who, "actioncommand", {{"actiontype", command}, {"actionid", id}});
  }
  int64_t Left(const March& march) const {
    return static_cast<int64_t>(march.starttime + march.remaintime) - now;
  }
  uint64_t Infantry() {
    return Required(ann.Get<ST_UnitAsset_PB>("as_unit")->units, &ST_Unit_PB::unitid, infantry).unitnum;
  }
  static auto Letters(const Account& who) { return who.Get<ST_MailAsset_PB>("as_mail")->mailList; }
  static ST_CashAsset_PB Cash(const Account& who) { return *who.Get<ST_CashAsset_PB>("as_resource"); }

  int64_t now = 1'700'000'000;
  World world{BuildPaths::Package()};
  Account& ann = Rules::All().Enter(world, "Ann", now);
  Account& bob = Rules::All().Enter(world, "Bob", now);
  Land land{world};
  std::map<std::string, std::string> answered;
};

TEST_F(SharedWorld, HasEachKindNearHomeAndNothingOnTopOfAnother) {
  std::set<int64_t> types;
  for (const uint64_t id : Window(ann, Land::firstHome))
    types.insert(land.RowOf(*land.Find(id)->simpleEntry).Number("EntryType"));
  EXPECT_THAT(types, testing::IsSupersetOf({100, 201, 300, 301, 400, 401, 404, 502, 600, 701}));
  for (const Land::Entry& entry : land.Within({200, 200, 200, 200}))
    EXPECT_EQ(land.Within(land.AreaOf(*entry->simpleEntry)).size(), 1u);
  EXPECT_THAT(Window(ann, {0, 989}), Not(testing::IsEmpty()));
}

TEST_F(SharedWorld, PlayersSeeEachOtherButNotOnTheSecondServer) {
  const auto march = Send(bob, attack, TileOf(First(Land::monsterKind)));
  const uint64_t city = land.CityOf(bob.Uid())->versionEntry->id;
  const std::vector<uint64_t> home = Window(ann, Land::firstHome);
  EXPECT_THAT(home, Contains(city));
  EXPECT_THAT(Answered<ST_Uint64List_PB>("gactionidlist").list, Contains(march->actionid));
  Ask(ann, "getworldsimple", {}, With("dataidlist", ST_Uint64List_PB{.list = {city, 7}}));
  EXPECT_EQ(Answered<ST_WorldCharSimpleList_PB>("userdatalist").dataList.at(0)->userName, "Bob");

  const std::vector<uint64_t> abroad = Window(ann, Land::firstHome, "guestgetworldinfo");
  EXPECT_EQ(abroad.size(), home.size() - 2);
  EXPECT_THAT(home, Not(Contains(abroad[0])));
  EXPECT_TRUE(Answered<ST_Uint64List_PB>("gactionidlist").list.empty());
  Ask(ann, "guestgetworldsimple", {}, With("dataidlist", ST_Uint64List_PB{.list = abroad}));
  EXPECT_EQ(Answered<ST_WorldDataBasicList_PB>("simplelist").list.at(0)->simple->tileId >> 20, 2);
}

TEST_F(SharedWorld, TwoAttacksSlayAMonsterOfTheWildsWhichComesBack) {
  const Tile far{600, 600};
  const Land::Entry first = First(Land::monsterKind, far);
  const uint64_t id = first->versionEntry->id, before = Infantry(), metal = Cash(ann).cash1;
  const size_t letters = Letters(ann).size();
  ASSERT_TRUE(Send(ann, attack, TileOf(first)));
  EXPECT_EQ(Infantry(), before - 50);
  Wait(20);
  ASSERT_TRUE(Send(ann, attack, TileOf(first)));
  Wait(50);
  EXPECT_EQ(land.Find(id)->simpleEntry->hp, 5000u);
  Wait(20);
  EXPECT_EQ(land.Find(id)->simpleEntry->status, 16u);
  EXPECT_THAT(Window(ann, far), Contains(id));
  Wait(10);
  EXPECT_THAT(Window(ann, far), Not(Contains(id)));
  Wait(60);
  EXPECT_THAT(Window(ann, far), Contains(id));
  EXPECT_EQ(land.Find(id)->simpleEntry->hp, 10000u);
  EXPECT_EQ(Infantry(), before);
  EXPECT_TRUE(ann.Get<ST_GlobalActionAsset_PB>("as_globalaction")->actionIDList.empty());
  EXPECT_EQ(Cash(ann).cash1, metal + 500 * static_cast<uint64_t>(first->simpleEntry->dataEntry->Z));
  ASSERT_EQ(Letters(ann).size(), letters + 2);
  const auto words = Letters(ann).front()->simple->contentTips;
  EXPECT_THAT(words->paraUint32, testing::ElementsAre(land.RowOf(*first->simpleEntry).Number("Name")));
  EXPECT_EQ(words->paraString.size(), 1u) << "the metal";
  EXPECT_EQ(ann.Get<ST_Statistics_PB>("as_sta")->killedMonsterLevel, first->simpleEntry->dataEntry->Z);
}

TEST_F(SharedWorld, AnAttackOnACityPaysOrWoundsAndALetterTells) {
  const Tile grim = TileOf(land.CityOf(raiderChief));
  const uint64_t before = Infantry();
  const auto wounded = [&] { return ann.Get<ST_UnitAsset_PB>("as_hospital")->units.at(0)->unitnum; };
  ASSERT_TRUE(Send(ann, spy, grim, 0));
  Wait(200);
  EXPECT_THAT(Letters(ann).front()->simple->contentTips->paraString, testing::ElementsAre("Grim", "500"));

  const auto lost = Send(ann, attack, grim, 50);
  ASSERT_TRUE(lost);
  Wait(static_cast<int64_t>(lost->totaltime) + 10);
  EXPECT_TRUE(ann.Get<ST_GlobalActionAsset_PB>("as_globalaction")->actionIDList.empty())
      << "nobody is left to walk home";
  EXPECT_FALSE(Letters(ann).front()->battleReport->isWin);
  EXPECT_EQ(std::pair(Infantry(), wounded()), std::pair(before - 50, uint64_t{56}));

  auto troops = ann.Get<ST_UnitAsset_PB>("as_unit");
  const uint64_t metal = Cash(ann).cash1;
  Required(troops->units, &ST_Unit_PB::unitid, infantry).unitnum = 1000;
  ann.Set("as_unit", *troops);
  ASSERT_TRUE(Send(ann, attack, grim, 1000));
  Wait(200);
  EXPECT_TRUE(Letters(ann).front()->battleReport->isWin);
  EXPECT_EQ(Cash(ann).cash1, metal + 2500);
  EXPECT_EQ(Infantry() + wounded(), 1056u);
  EXPECT_FALSE(Send(ann, attack, TileOf(land.CityOf(bob.Uid())))) << "an ally";
}

TEST_F(SharedWorld, AnAllyGetsWhatIsSentAndTheGarrisonStays) {
  const Tile home = TileOf(land.CityOf(bob.Uid()));
  const uint64_t given = Cash(ann).cash1, got = Cash(bob).cash1;
  const Numbers transport = {{"actiontype", 409}, {"endid", home.Id()}};
  EXPECT_FALSE(Ask(ann, "actionstart", transport)) << "nothing";
  Numbers load = transport;
  load["metal"] = 300;
  ASSERT_TRUE(Ask(ann, "actionstart", load));
  const auto stay = Send(ann, garrison, home);
  Wait(200);
  EXPECT_EQ(std::pair(Cash(ann).cash1, Cash(bob).cash1), std::pair(given - 300, got + 300));
  EXPECT_THAT(Letters(bob).front()->simple->contentTips->paraString, testing::ElementsAre("Ann", "300"));
  Wait(7 * 86400);
  EXPECT_EQ(stay->stage, 2u);
  EXPECT_TRUE(Command(ann, recall, stay->actionid));
}

TEST_F(SharedWorld, TheEarlierCartGetsTheMineEvenIfNobodyLooks) {
  const Land::Entry mine = First(Land::firstMineKind);
  const uint64_t before = Cash(ann).cash1;
  const auto late = Send(bob, gather, TileOf(mine)), early = Send(ann, gather, TileOf(mine));
  late->remaintime = early->remaintime + 5;
  Wait(1000);
  EXPECT_EQ(Cash(ann).cash1, before + 1500);
  EXPECT_EQ(Cash(bob).cash1, before);
  EXPECT_EQ(mine->simpleEntry->uid, 0u);
}

TEST_F(SharedWorld, AStationStaysUntilItIsRecalled) {
  const Tile tile = land.FreeNear({312, 296}, 1);
  const auto march = Send(ann, station, tile);
  Wait(600);
  ASSERT_TRUE(land.At(tile));
  EXPECT_FALSE(Send(bob, station, tile));
  EXPECT_FALSE(Command(bob, recall, march->actionid));
  EXPECT_TRUE(Command(ann, recall, march->actionid));
  EXPECT_FALSE(land.At(tile));
  EXPECT_FALSE(Command(ann, recall, march->actionid));
  EXPECT_TRUE(answered.contains("status"));
}

TEST_F(SharedWorld, TroopsKeepTheirPlaceWhenTheyAreSpedUpOrRecalled) {
  const auto march = Send(ann, spy, TileOf(land.CityOf(firstNeighbour + 5)), 0);
  const auto held = std::make_shared<ST_GlobalActionVersion_PB>(march->actionid, march->versionid);
  const Fields versions = With("gactionlist", ST_GlobalActionVersionList_PB{.list = {held}});
  Wait(20);
  Ask(ann, "getdirtydata", {}, versions);
  EXPECT_FALSE(answered.contains("requestList"));
  ASSERT_TRUE(Command(ann, speedUp, march->actionid));
  EXPECT_EQ(std::pair(Left(*march), march->remaintime), std::pair(int64_t{20}, uint64_t{30}));
  ASSERT_TRUE(Command(ann, recall, march->actionid));
  EXPECT_EQ(std::pair(Left(*march), march->remaintime), std::pair(int64_t{10}, uint64_t{30}));
  Ask(ann, "getdirtydata", {}, versions);
  EXPECT_EQ(Answered<ST_GlobalActionList_PB>("gActionList").actionList.at(0)->stage, 3u);
}

TEST_F(SharedWorld, AClockThatIsSetBackBringsNothing) {
  constexpr int64_t hour = 3600;
  const uint64_t metal = Cash(ann).cash1;
  const auto cart = Send(ann, gather, TileOf(First(Land::firstMineKind)));
  Wait(Left(*cart) + 5);
  Wait(-hour);
  ASSERT_TRUE(Command(ann, recall, cart->actionid));
  Wait(100);
  EXPECT_EQ(Cash(ann).cash1, metal);

  const auto troops = Send(ann, attack, TileOf(First(Land::monsterKind)));
  Wait(-hour);
  ASSERT_TRUE(Command(ann, speedUp, troops->actionid));
  EXPECT_EQ(Left(*troops), static_cast<int64_t>(troops->totaltime + 1) / 2);
}

TEST_F(SharedWorld, TheWarsForTheWondersAreAlwaysToCome) {
  Wait(40 * 86400);
  std::vector<int64_t> days;
  for (const auto& entry : land.Kept())
    if (const Land::Info& info = *entry->simpleEntry; info.miracleStage != 0)
      days.push_back((static_cast<int64_t>(info.stageEndTime) - now) / 86400);
  EXPECT_THAT(days, testing::UnorderedElementsAre(10, 30));
}

TEST_F(SharedWorld, RefusesMarchesAndMovesThatCannotBe) {
  const Tile monster = TileOf(First(Land::monsterKind)), free = land.FreeNear({325, 295}, 2);
  const uint64_t before = Infantry();
  EXPECT_FALSE(Send(ann, attack, monster, before + 1));
  EXPECT_FALSE(Send(ann, attack, monster, 0));
  EXPECT_FALSE(Send(ann, attack, free));
  EXPECT_FALSE(Send(ann, attack, Land::firstHome));
  EXPECT_EQ(Infantry(), before);
  for (const Tile tile : {monster, Tile{307, 322}, Tile{989, 10}})  // the second is a pond
    EXPECT_FALSE(Ask(ann, "movecity", {{"x", tile.x}, {"y", tile.y}}));
  const auto march = Send(ann, attack, monster), guest = Send(bob, garrison, Land::firstHome);
  EXPECT_TRUE(Ask(ann, "movecity", {{"x", free.x}, {"y", free.y}}));
  EXPECT_EQ(march->startTileID, free.Id()) << "there they come home";
  EXPECT_EQ(guest->endTileID, free.Id());
  EXPECT_EQ(ann.Get<ST_CharBasic_PB>("as_charbasic")->location, free.Id());
  EXPECT_EQ(land.At(free)->simpleEntry->locationChangeTime, static_cast<uint64_t>(now));
}

TEST_F(SharedWorld, TellsTheAllianceWhenItHasChanged) {
  Ask(ann, "getdata");
  const auto detail = Answered<ST_League_Detail_Info>("ST_League_Detail_Info");
  EXPECT_EQ(detail.memberList.back()->id, bob.Uid());
  const Numbers known = {{"versionid", detail.simpleInfo->versionid}};
  Ask(ann, "getdirtydata", known);
  EXPECT_FALSE(answered.contains("ST_League_Detail_Info"));
  Rules::All().Enter(world, "Cy", now);
  Ask(ann, "getdirtydata", known);
  EXPECT_TRUE(answered.contains("ST_League_Detail_Info"));
  Ask(ann, "getLeagueSimpleInfoList", {}, With("league_id_list", ST_Uint64List_PB{.list = {2, 9}}));
  EXPECT_EQ(Answered<ST_League_Simple_Info_List>("league_simple_info_list").simpleInfoList.size(), 2u);
}

TEST_F(SharedWorld, WhatTheAllianceHasWrittenGrowsOld) {
  const auto times = [&] {
    Ask(ann, "getleaguemessage");
    const uint64_t message = Answered<ST_League_Message_List_PB>("leaguemessage").messageList.at(0)->sendTime;
    Ask(ann, "getleaguestatus");
    return std::pair(message, Answered<ST_LeagueStatus_PB>("leaguestatus").statusList.at(0)->time);
  };
  const auto first = times();
  EXPECT_THAT(first, testing::Pair(now - 15 * 3600, now - 20 * 3600));
  Wait(86400);
  EXPECT_EQ(times(), first);
}

TEST_F(SharedWorld, AHandShortensAnAllysJobOnce) {
  const auto job = [&] { return *City(ann, world, now).Jobs().back(); };
  const uint32_t camp =
      Required(City(ann, world, now).Buildings(), &City::Building::buildingtype, 1020000).buildingID;
  ASSERT_TRUE(Ask(ann, "actionstart",
                  {{"actiontype", 201}, {"buildingid", camp}, {"unittype", infantry}, {"unitnum", 30}}));
  const City::Job before = job();
  const Numbers it = {{"actionid", before.actionid}};
  EXPECT_FALSE(Ask(bob, "leaguehelp", it)) << "not asked for";
  ASSERT_TRUE(Command(ann, static_cast<uint32_t>(ActionType::AT_MISC_REQUEST_HELP), before.actionid));
  EXPECT_FALSE(Ask(ann, "leaguehelp", it)) << "her own";
  EXPECT_TRUE(Ask(bob, "leaguehelp", it));
  EXPECT_FALSE(Ask(bob, "leaguehelp", it)) << "once";
  EXPECT_EQ(job().remaintime, before.remaintime - 20) << "a neighbour has helped, too";
  EXPECT_EQ(Cash(bob).cash6, 5u);
  Ask(ann, "leaguehelpdetail");
  const auto help = Answered<ST_LeagueHelpDetail_PB>("leaguehelp").helpList.at(0);
  EXPECT_EQ(help->helpCount, 2u);
  EXPECT_EQ(help->buildingLevel, 1u) << "it only trains";
}

TEST_F(SharedWorld, NoNameBelongsToTwoPlayers) {
  const auto nameAfterAsking = [&](const std::string& name) {
    Answer answer;
    Rules::All().Apply("changename", {{{"name", name}}, bob, world, now, answer});
    return bob.Get<ST_CharBasic_PB>("as_charbasic")->charname;
  };
  EXPECT_EQ(nameAfterAsking("Robert"), "Robert");
  const std::string taken = ann.Get<ST_CharBasic_PB>("as_charbasic")->charname;
  for (const std::string& name :
       {taken, engine::LowerCase(taken), taken + " ", NeighbourName(firstNeighbour)})
    EXPECT_EQ(nameAfterAsking(name), "Robert") << name;
}

TEST_F(SharedWorld, ALentPortraitIsTakenBack) {
  const auto worn = [&] { return ann.Get<ST_CharBasic_PB>("as_charbasic")->lordIcon; };
  ASSERT_TRUE(Ask(ann, "changecommanderfashion", {{"id", 2}}));
  Wait(3 * 86400 - 1);
  EXPECT_EQ(worn(), "2");
  Wait(1);
  EXPECT_EQ(worn(), "1");
  EXPECT_FALSE(Ask(ann, "changecommanderfashion", {{"id", 2}}));
  EXPECT_TRUE(Ask(ann, "changecommanderfashion", {{"id", 1}}));
}

TEST_F(SharedWorld, OnlyAHelpedBoxPaysAndTheSecondCostsGems) {
  const auto box = [&](size_t i) {
    return Numbers{{"boxid", ann.Get<ST_Asset_LeagueBox_PB>("as_leaguebox")->ownerBoxes.at(i)->id}};
  };
  const Numbers helped = box(0), unhelped = box(1);
  const uint64_t gems = Cash(ann).cash100;
  ASSERT_TRUE(Ask(ann, "openleaguebox", helped) && Ask(ann, "leagueboxhelp", helped));
  EXPECT_EQ(Cash(ann).cash100, gems);
  ASSERT_TRUE(Ask(ann, "openleaguebox", unhelped));
  EXPECT_EQ(Cash(ann).cash100, gems - 100);
  EXPECT_FALSE(Ask(ann, "leagueboxreward", helped));
  Wait(120);
  EXPECT_FALSE(Ask(ann, "leagueboxreward", unhelped));
  EXPECT_TRUE(Ask(ann, "leagueboxreward", helped));
  EXPECT_FALSE(Ask(ann, "leagueboxreward", helped));
  EXPECT_EQ(Cash(ann).cash100, gems - 70);
  Wait(3600);
  ASSERT_TRUE(Ask(ann, "leagueboxhelp", unhelped)) << "it waits";
  Wait(120);
  EXPECT_TRUE(Ask(ann, "leagueboxreward", unhelped));
  for (int days = 0; days < 2; ++days, Wait(86400))
    EXPECT_TRUE(Ask(ann, "openleaguebox", box(0))) << "without help it has closed";
}

}  // namespace
