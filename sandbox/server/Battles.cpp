#include "server/Battles.h"

#include <algorithm>

#include "protocol/Battle.h"
#include "protocol/Player.h"
#include "protocol/Unit.h"
#include "server/Rules.h"
#include "server/city/City.h"

using namespace Protocol;

namespace {

template <class M>
std::shared_ptr<M> Share(M message) {
  return std::make_shared<M>(std::move(message));
}

// ---------------------------------------------------------------- reports

enum Kind : uint32_t { Tank = 1, Infantry, Armor, Plane, firstTrap, lastTrap = firstTrap + 3 };

// All fight as the first unit of their kind.
uint32_t UnitOf(uint32_t kind) {
  return 3100001 + 1000 * kind;
}
constexpr uint64_t powerOfUnit = 4;  // as the table has it for those

struct Hero {
  uint32_t id, skill;
};
constexpr Hero captain{4500001, 4600001}, pilot{4500002, 4600011}, engineer{4500016, 4600021};

struct Army {
  std::map<uint32_t, uint32_t> units;  // by kind
  std::vector<Hero> heroes;
  uint32_t wall = 0;

  Army Reduced(double fraction) const {
    Army left = *this;
    for (auto& [kind, count] : left.units) count = static_cast<uint32_t>(count * fraction);
    return left;
  }
  uint64_t Power() const {
    uint64_t power = 0;
    for (const auto& [kind, count] : units) power += count * powerOfUnit;
    return power;
  }
};

const Army militia{{{Tank, 20}, {Infantry, 640}, {Armor, 20}, {Plane, 32}}, {captain}};
const Army raiders{{{Tank, 40}, {Infantry, 570}, {Armor, 20}, {Plane, 32}}, {pilot, engineer}};

// What is gone after each round: of all that a side loses, and of the wall.
constexpr double lostAfter[] = {0.2, 0.5, 0.9, 1}, wallLostAfter[] = {0.35, 0.75, 1, 1};

std::shared_ptr<ST_SimpleStartInfo_PB> Start(const Army& army) {
  ST_SimpleStartInfo_PB start{.allStartPower = army.Power(), .startWallHp = army.wall};
  for (const Hero& hero : army.heroes) start.startHeroList.push_back(hero.id);
  for (const auto& [kind, count] : army.units)
    start.startUnitList.push_back(Share(ST_UnitCount_PB{kind, count}));
  for (uint32_t kind = firstTrap; army.wall > 0 && kind <= lastTrap; ++kind)
    start.startUnitList.push_back(Share(ST_UnitCount_PB{kind, army.wall}));
  return Share(start);
}

std::shared_ptr<ST_RoundBaseInfo_PB> AfterRound(const Army& start, double loss, size_t round) {
  const Army left = start.Reduced(1 - loss * lostAfter[round]);
  ST_RoundBaseInfo_PB side{.curPower = left.Power()};
  for (const auto& [kind, count] : left.units)
    side.CorpList.push_back(Share(ST_CorpBattleInfo_PB{kind, count}));
  if (start.wall == 0) return Share(side);

  const auto wallAfter = [&](size_t each) {
    return static_cast<uint32_t>(start.wall * (1 - wallLostAfter[each]));
  };
  side.wallHp = Share(ST_WallReport_PB{round == 0 ? start.wall : wallAfter(round - 1), wallAfter(round)});
  for (uint32_t kind = firstTrap; kind <= lastTrap; ++kind)
    side.CorpList.push_back(Share(ST_CorpBattleInfo_PB{kind, wallAfter(round)}));
  return Share(side);
}

// The greater power wins and loses a part of its army; the other side loses all. The heroes cast in turns,
// one to a round, and each kills half of the soldiers that the enemy loses in it.
ST_BattleInfo_PB Fight(const Army& attacker, const Army& defender) {
  const bool isAtkWin = attacker.Power() > defender.Power();
  const auto [weaker, stronger] = std::minmax({attacker.Power(), defender.Power()});
  const double winnersLoss = 0.5 * static_cast<double>(weaker) / static_cast<double>(stronger);
  const double atkLoss = isAtkWin ? winnersLoss : 1, defLoss = isAtkWin ? 1 : winnersLoss;

  ST_BattleInfo_PB report{
      .atkSimpleStartInfo = Start(attacker), .defSimpleStartInfo = Start(defender), .isAtkWin = isAtkWin};
  for (uint32_t round = 0; round < std::size(lostAfter); ++round) {
    const auto info = Share(ST_BattleRoundInfo_PB{round, AfterRound(attacker, atkLoss, round),
                                                  AfterRound(defender, defLoss, round)});
    report.roundInfo.push_back(info);

    const bool isAtk = round % 2 == 0;
    const std::vector<Hero>& heroes = (isAtk ? attacker : defender).heroes;
    if (round / 2 >= heroes.size()) continue;
    const double lostNow =
        (isAtk ? defLoss : atkLoss) * (lostAfter[round] - (round == 0 ? 0 : lostAfter[round - 1]));
    const auto kills = static_cast<uint64_t>((isAtk ? defender : attacker).units.at(Infantry) * lostNow / 2);
    (isAtk ? info->atkRoundInfo : info->defRoundInfo)->heroList = {
        Share(ST_HeroBattleInfo_PB{.heroID = heroes[round / 2].id,
                                   .killList = {Share(ST_Unit_PB{UnitOf(Infantry), kills})},
                                   .useSkill = Share(ST_HeroSkillInfo_PB{heroes[round / 2].skill, Infantry}),
                                   .useOrder = 1})};
  }
  return report;
}

// ---------------------------------------------------------------- raids

ST_BattleInfo_PB Raid() {
  Army garrison = militia;
  garrison.wall = 1000;
  return Fight(raiders, garrison);
}

std::shared_ptr<ST_BattleReportDetail_PB> Summary(const std::string& name, const ST_SimpleStartInfo_PB& start,
                                                  const ST_RoundBaseInfo_PB& end) {
  ST_BattleReportDetail_PB side{.commanderReport = Share(ST_BattleCommanderSimpleInfo_PB{.name = name})};
  for (size_t i = 0; i < start.startUnitList.size(); ++i)
    if (const ST_UnitCount_PB& units = *start.startUnitList[i]; units.unitType < firstTrap)
      side.unitListReport.push_back(Share(ST_UnitBattleReport_PB{
          UnitOf(units.unitType), static_cast<uint32_t>(units.unitCount), end.CorpList[i]->unitNum}));
  return Share(side);
}

std::shared_ptr<ST_MailData_PB> WantedLetter(Request& request) {
  const auto letters = request.account.Get<ST_MailAsset_PB>("as_mail");
  for (const auto& letter : letters->mailList)
    if (letter->basic->mailId == request.Number<uint64_t>("mailid")) return letter;
  return nullptr;
}

Status GetLetter(Request& request) {
  const auto letter = WantedLetter(request);
  if (!letter) return Status::Refused;
  request.Reply("maildetail", *letter);
  return Status::Done;
}

Status GetReport(Request& request) {
  const auto letter = WantedLetter(request);
  if (!letter || !letter->battleReport) return Status::Refused;
  request.Reply("battleinfo", Raid());
  request.answer.AddUint64("battleinfoid", letter->basic->mailId);
  return Status::Done;
}

// ---------------------------------------------------------------- the campaign

constexpr uint32_t allStars = 3;

void BeginCampaign(Account& account, World& world, int64_t /*now*/) {
  ST_MapList_Info_PB normal{.type = 1};
  for (const auto& [id, row] : world.Tables().Table("SceneList")) {
    if (row.Number("Difficulty") != normal.type) continue;
    ST_Chapter_PB chapter{static_cast<uint32_t>(id), Share(ST_StarBox_PB{})};
    for (const auto& [stageID, stage] : world.Tables().Table("MapList"))
      if (stage.Number("SceneID") == id)
        chapter.mapInfos.push_back(Share(ST_MapInfo_PB{static_cast<uint32_t>(stageID)}));
    if (normal.chapters.empty()) normal.currentMapID = static_cast<uint32_t>(row.Number("FirstMapID"));
    normal.chapters.push_back(Share(chapter));
  }
  account.Set("as_maplist", ST_Asset_MapList_PB{.mapLists = {Share(normal)}});
}

void WinStage(Account& account, uint32_t id, const GameTables::Row& stage) {
  const auto progress = account.Get<ST_Asset_MapList_PB>("as_maplist");
  ST_MapList_Info_PB& normal = *progress->mapLists.front();
  for (const auto& chapter : normal.chapters)
    for (const auto& each : chapter->mapInfos)
      if (each->id == id) chapter->starBox->startNum += allStars - std::exchange(each->star, allStars);
  normal.currentMapID = std::max(normal.currentMapID, static_cast<uint32_t>(stage.Number("NextID")));
  account.Set("as_maplist", *progress);
}

// The stages pay metal.
ST_Vector4IntList_PB PayRewards(Account& account, const GameTables::Row& stage) {
  ST_Vector4IntList_PB rewards;
  const auto cash = account.Get<ST_CashAsset_PB>("as_resource");
  for (const auto& reward : stage.Lists("RewardConfig")) {
    rewards.reward.push_back(Share(ST_Vector4Int_PB{1, 1, 0, static_cast<int32_t>(reward.at(3))}));
    cash->cash1 += static_cast<uint64_t>(reward.at(3));
  }
  account.Set("as_resource", *cash);
  return rewards;
}

// A chapter has one box. Its cell tells the stars that it needs, then what it holds.
void OpenChapterBox(City& city, Request& request) {
  const auto id = request.Number("chapterid");
  const auto& chapters = city.Store<ST_Asset_MapList_PB>("as_maplist").mapLists.at(0)->chapters;
  ST_StarBox_PB& box = *Required(chapters, &ST_Chapter_PB::chapterId, id).starBox;
  const std::vector<int64_t> cell = city.RowOf("SceneList", id).Lists("SceneReward").at(0);
  Require(box.startNum >= cell.at(0) && box.rewardedBoxIdxs.empty());
  box.rewardedBoxIdxs = {0};
  city.Gain({{cell.begin() + 1, cell.end()}});
}

// The player's troops march with the valley's militia. None of them is taken.
Status Challenge(Request& request) {
  Account& account = request.account;
  const auto id = request.Number("mapid");
  const GameTables::Row* stage = request.world.Tables().Find("MapList", id);
  const auto progress = account.Get<ST_Asset_MapList_PB>("as_maplist");
  if (!stage || progress->mapLists.empty() || id > progress->mapLists.front()->currentMapID)
    return Status::Refused;

  Army player = militia;
  const auto troops = account.Get<ST_UnitAsset_PB>("as_unit");
  for (const auto& unit : troops->units)
    if (const GameTables::Row* row = request.world.Tables().Find("UnitConfig", unit->unitid))
      player.units[static_cast<uint32_t>(row->Number("UnitPosType"))] += static_cast<uint32_t>(unit->unitnum);
  Army enemy = raiders.Reduced(static_cast<double>(stage->Number("RecommandPower")) /
                               static_cast<double>(raiders.Power()));
  enemy.heroes = {pilot};

  ST_AirShipChanllangeRet_PB result{.Replay = Share(Fight(player, enemy)), .AirShipCfgid = id};
  result.IsWin = result.Replay->isAtkWin;
  if (result.IsWin) {
    result.Star = allStars;
    result.Rewards = Share(PayRewards(account, *stage));
    WinStage(account, id, *stage);
  }
  request.Reply("ret", result);
  return Status::Done;
}

}  // namespace

std::shared_ptr<ST_BattleReport_PB> RaidSummary(const std::string& playerName) {
  const ST_BattleInfo_PB raid = Raid();
  const ST_BattleRoundInfo_PB& end = *raid.roundInfo.back();
  return Share(
      ST_BattleReport_PB{.isWin = raid.isAtkWin,
                         .atkInfo = {Summary("Grim", *raid.atkSimpleStartInfo, *end.atkRoundInfo)},
                         .defInfo = {Summary(playerName, *raid.defSimpleStartInfo, *end.defRoundInfo)}});
}

void AddBattleRules(Rules& rules) {
  rules.OnNewAccount(BeginCampaign);
  rules.On("challenge", Challenge);
  rules.On("getmaildetail", GetLetter);
  rules.On("chapterbox", City::Transaction(OpenChapterBox));
  rules.On("getbattleinfo", GetReport);
}
