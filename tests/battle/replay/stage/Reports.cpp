#include "battle/replay/stage/Reports.h"

#include <algorithm>
#include <map>

using namespace Protocol;

namespace reports {
namespace {

constexpr uint32_t infantryType = 2, trapTypes[] = {5, 6, 7, 8};

template <class T>
std::shared_ptr<T> Share(T message) {
  return std::make_shared<T>(std::move(message));
}

// By the server's numbers for the kinds.
std::map<uint32_t, uint32_t> Counts(const Army& army) {
  return {{1, army.tanks}, {2, army.infantry}, {3, army.armor}, {4, army.planes}};
}

uint64_t PowerOf(const Army& army) {
  return powerOfUnit * static_cast<uint64_t>(army.armor + army.infantry + army.planes + army.tanks);
}

std::shared_ptr<ST_SimpleStartInfo_PB> Start(const Army& army) {
  ST_SimpleStartInfo_PB start{.allStartPower = PowerOf(army)};
  for (const auto& [type, count] : Counts(army))
    start.startUnitList.push_back(Share(ST_UnitCount_PB{type, count}));
  return Share(start);
}

std::shared_ptr<ST_RoundBaseInfo_PB> Side(const Army& army) {
  ST_RoundBaseInfo_PB side{.curPower = PowerOf(army)};
  for (const auto& [type, count] : Counts(army))
    side.CorpList.push_back(Share(ST_CorpBattleInfo_PB{type, count}));
  return Share(side);
}

}  // namespace

Report Between(const Armies& start, const std::vector<Armies>& rounds) {
  const Report report = Share(ST_BattleInfo_PB{.atkSimpleStartInfo = Start(start.attacker),
                                               .defSimpleStartInfo = Start(start.defender)});
  for (const Armies& left : rounds) {
    const auto number = static_cast<uint32_t>(report->roundInfo.size());
    report->roundInfo.push_back(
        Share(ST_BattleRoundInfo_PB{number, Side(left.attacker), Side(left.defender)}));
    report->isAtkWin = PowerOf(left.attacker) > PowerOf(left.defender);
  }
  return report;
}

void AddWall(const Report& report, uint32_t start, const std::vector<uint32_t>& rounds) {
  constexpr uint32_t trapHP = 10;
  for (const uint32_t type : trapTypes)
    report->defSimpleStartInfo->startUnitList.push_back(Share(ST_UnitCount_PB{type, trapHP}));
  for (size_t i = 0; i < rounds.size(); ++i) {
    ST_RoundBaseInfo_PB& defender = *report->roundInfo.at(i)->defRoundInfo;
    defender.wallHp = Share(ST_WallReport_PB{i == 0 ? start : rounds[i - 1], rounds[i]});
    for (const uint32_t type : trapTypes)
      defender.CorpList.push_back(Share(ST_CorpBattleInfo_PB{type, rounds[i] > 0 ? trapHP : 0}));
  }
}

ST_HeroBattleInfo_PB& AddCast(const Report& report, size_t round, bool isAtk, uint32_t heroID,
                              uint64_t kills) {
  std::vector<uint32_t>& heroes =
      (isAtk ? report->atkSimpleStartInfo : report->defSimpleStartInfo)->startHeroList;
  if (std::ranges::find(heroes, heroID) == heroes.end()) heroes.push_back(heroID);

  const ST_BattleRoundInfo_PB& info = *report->roundInfo.at(round);
  const auto hero =
      Share(ST_HeroBattleInfo_PB{.heroID = heroID,
                                 .killList = {Share(ST_Unit_PB{infantryID, kills})},
                                 .useSkill = Share(ST_HeroSkillInfo_PB{
                                     heroID == captainID ? captainSkillID : pilotSkillID, infantryType}),
                                 .useOrder = static_cast<uint32_t>(info.atkRoundInfo->heroList.size() +
                                                                   info.defRoundInfo->heroList.size() + 1)});
  (isAtk ? info.atkRoundInfo : info.defRoundInfo)->heroList.push_back(hero);
  return *hero;
}

Report Siege() {
  const Report report = Between({{10, 150, 10, 30}, {5, 80, 5, 10}}, {{{10, 130, 10, 25}, {5, 50, 5, 10}},
                                                                      {{8, 100, 10, 22}, {2, 30, 3, 5}},
                                                                      {{8, 90, 8, 20}, {0, 25, 0, 0}}});
  AddWall(report, 500, {200, 0, 0});
  AddCast(report, 0, true, captainID, 20);
  AddCast(report, 1, false, pilotID, 10);
  return report;
}

}  // namespace reports
