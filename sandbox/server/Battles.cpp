#include "server/Battles.h"

#include <algorithm>

#include "protocol/Player.h"
#include "server/Armies.h"

using namespace Protocol;

namespace {

// ---------------------------------------------------------------- letters

// The rounds are kept here, since the client gets all letters with each new one.
ST_BattleInfo_PB& RecordOf(City& city, const ST_MailData_PB& letter) {
  return city.TheWorld().Shared<ST_BattleInfo_PB>(
      engine::Concat("fight ", city.Owner(), ' ', letter.basic->mailId));
}

ST_BattleReportDetail_PB Summary(const ST_BattleCommanderSimpleInfo_PB& commander,
                                 const ST_SimpleStartInfo_PB& start, const ST_RoundBaseInfo_PB& end) {
  ST_BattleReportDetail_PB side{.commanderReport =
                                    std::make_shared<ST_BattleCommanderSimpleInfo_PB>(commander)};
  for (size_t i = 0; i < start.startUnitList.size(); ++i)
    if (const ST_UnitCount_PB& units = *start.startUnitList[i]; units.unitType < Army::firstTrap)
      Append(side.unitListReport) = {UnitOf(units.unitType), static_cast<uint32_t>(units.unitCount),
                                     end.CorpList[i]->unitNum};
  return side;
}

// The player, or whoever has shared the letter: then its id has his in the upper half.
City OwnerOfLetter(const Request& request) {
  const uint64_t uid = request.Number<uint64_t>("mailid") >> 32;
  Account* owner = uid == 0 ? &request.account : request.world.FindAccount(uid);
  Require(owner != nullptr);
  return City(*owner, request.world, request.now);
}

const ST_MailData_PB& WantedLetter(City& city, const Request& request) {
  const auto& letters = city.Store<ST_MailAsset_PB>("as_mail").mailList;
  const auto id = static_cast<uint32_t>(request.Number<uint64_t>("mailid"));
  const auto found =
      std::ranges::find_if(letters, [&](const auto& each) { return each->basic->mailId == id; });
  Require(found != letters.end());
  return **found;
}

void GetLetter(City&, Request& request) {
  City owner = OwnerOfLetter(request);
  const ST_MailData_PB& letter = WantedLetter(owner, request);
  letter.basic->mailId = request.Number<uint64_t>("mailid");
  request.Reply("maildetail", letter);
}

void GetReport(City&, Request& request) {
  City owner = OwnerOfLetter(request);
  const ST_MailData_PB& letter = WantedLetter(owner, request);
  Require(letter.battleReport != nullptr);
  request.Reply("battleinfo", RecordOf(owner, letter));
  request.answer.AddUint64("battleinfoid", request.Number<uint64_t>("mailid"));
}

// ---------------------------------------------------------------- the campaign

constexpr uint32_t allStars = 3;

void BeginCampaign(Account& account, World& world, int64_t /*now*/) {
  ST_MapList_Info_PB normal{.type = 1};
  for (const auto& [id, row] : world.Tables().Table("SceneList")) {
    if (row.Number("Difficulty") != normal.type) continue;
    ST_Chapter_PB& chapter =
        Append(normal.chapters) = {static_cast<uint32_t>(id), std::make_shared<ST_StarBox_PB>()};
    for (const auto& [stageID, stage] : world.Tables().Table("MapList"))
      if (stage.Number("SceneID") == id) Append(chapter.mapInfos) = {static_cast<uint32_t>(stageID)};
    if (normal.chapters.size() == 1) normal.currentMapID = static_cast<uint32_t>(row.Number("FirstMapID"));
  }
  ST_Asset_MapList_PB progress;
  Append(progress.mapLists) = normal;
  account.Set("as_maplist", progress);
}

// Whether it was the first time.
bool WinStage(ST_MapList_Info_PB& progress, uint32_t id, const City::Row& stage) {
  uint32_t newStars = 0;
  for (const auto& chapter : progress.chapters)
    for (const auto& each : chapter->mapInfos)
      if (each->id == id)
        chapter->starBox->startNum += newStars = allStars - std::exchange(each->star, allStars);
  progress.currentMapID = std::max(progress.currentMapID, static_cast<uint32_t>(stage.Number("NextID")));
  return newStars > 0;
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

// None of the player's troops is taken.
void Challenge(City& city, Request& request) {
  const auto id = request.Number("mapid");
  const City::Row& stage = city.RowOf("MapList", id);
  ST_MapList_Info_PB& progress = *city.Store<ST_Asset_MapList_PB>("as_maplist").mapLists.at(0);
  Require(id <= progress.currentMapID);

  const Army enemies = EnemiesOf(city, static_cast<uint64_t>(stage.Number("RecommandPower")));
  ST_AirShipChanllangeRet_PB result{
      .Replay = std::make_shared<ST_BattleInfo_PB>(Fight(WholeArmyOf(city), enemies)), .AirShipCfgid = id};
  result.IsWin = result.Replay->isAtkWin;
  if (result.IsWin) {
    result.Star = allStars;
    result.Rewards = std::make_shared<ST_Vector4IntList_PB>(
        city.Gain(WinStage(progress, id, stage) ? stage.Lists("RewardConfig") : Goods()));
    ++city.Store<ST_Statistics_PB>("as_sta").attackWin;
  }
  request.Reply("ret", result);
}

}  // namespace

void AddRecord(City& city, ST_MailData_PB& letter, const std::string& enemy, bool isPlayerAttacking,
               const ST_BattleInfo_PB& fight) {
  const ST_BattleCommanderSimpleInfo_PB player{.uid = city.Owner(),
                                               .name = city.Store<ST_CharBasic_PB>("as_charbasic").charname};
  const ST_BattleCommanderSimpleInfo_PB other{.name = enemy};
  const ST_BattleRoundInfo_PB& end = *fight.roundInfo.back();
  letter.basic->mailtype = static_cast<uint32_t>(MailType::MT_BATTLE);
  letter.battleReport = std::make_shared<ST_BattleReport_PB>(ST_BattleReport_PB{.isWin = fight.isAtkWin});
  Append(letter.battleReport->atkInfo) =
      Summary(isPlayerAttacking ? player : other, *fight.atkSimpleStartInfo, *end.atkRoundInfo);
  Append(letter.battleReport->defInfo) =
      Summary(isPlayerAttacking ? other : player, *fight.defSimpleStartInfo, *end.defRoundInfo);
  RecordOf(city, letter) = fight;
}

void AddBattleRules(Rules& rules) {
  rules.OnNewAccount(BeginCampaign);
  rules.On("challenge", City::Transaction(Challenge));
  rules.On("getmaildetail", City::Transaction(GetLetter));
  rules.On("chapterbox", City::Transaction(OpenChapterBox));
  rules.On("getbattleinfo", City::Transaction(GetReport));
}
