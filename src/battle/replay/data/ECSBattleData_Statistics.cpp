// The figures of single rounds, for developers.
#include "battle/replay/data/CappedCount.h"
#include "battle/replay/data/ECSBattleData.h"
#include "engine/codecs/Text.h"
#include "protocol/Battle.h"

using namespace Protocol;

namespace {

using Units = std::vector<std::shared_ptr<ST_Unit_PB>>;

// What a side did in the report's round of that index; nothing when there is no such round.
const ST_RoundBaseInfo_PB& SideOf(const ECSBattleData& battle, int32_t round, bool isAtk) {
  // Static because the function returns a reference, which has to stay valid after the call.
  static const ST_RoundBaseInfo_PB nothing;
  const auto& report = battle.CacheBattlePB;
  // The index must lie below both the battle's round count and the length of the report's list.
  // The -1 that GetUnitNumInRound takes for the start is refused here, since no round of the
  // report stands for it.
  if (!report || round < 0 || round >= battle.TotalRoundInThisBattle ||
      round >= std::ssize(report->roundInfo))
    return nothing;
  return isAtk ? *report->roundInfo[round]->atkRoundInfo : *report->roundInfo[round]->defRoundInfo;
}

// The kind is worked out from each entry's unit ID, and entries of the same kind add up: 300 and
// 200 infantry beside 50 tanks give 500 for Infantry.
uint64_t CountOf(const Units& units, EntityType kind) {
  uint64_t sum = 0;
  for (const auto& each : units)
    if (ECSBattleData::GetUnitEntityTypeByUnitID(each->unitid) == kind) sum += CappedCount(each->unitnum);
  return sum;
}

// The member pointer picks which list of a hero is summed, so kills and recoveries share one loop.
// The sum is kept in 64 bits and narrowed only at the end.
int32_t SumOfHeroes(const ST_RoundBaseInfo_PB& side, Units ST_HeroBattleInfo_PB::* list, EntityType kind) {
  uint64_t sum = 0;
  for (const auto& hero : side.heroList) sum += CountOf(*hero.*list, kind);
  return CappedCount(sum);
}

// Troops and traps share CorpList. The predicate looks at who did the killing, while the kind says
// what was killed.
int32_t KillsOfCorps(const ST_RoundBaseInfo_PB& side, bool (*counts)(int64_t serverUnitType),
                     EntityType kind) {
  uint64_t sum = 0;
  for (const auto& corps : side.CorpList)
    if (counts(corps->unitType)) sum += CountOf(corps->unitKill, kind);
  return CappedCount(sum);
}

}  // namespace

// For a trap kind the figure is hit points rather than a number, and an attacker asking for one
// gets 0. Round -1 means the state before the first round.
int32_t ECSBattleData::GetUnitNumInRound(int32_t round, bool isAtk, EntityType kind) const {
  const auto figureOf = [&](const ECS_Battle_Round_Data& data) {
    if (::IsUnit(kind)) return data.UnitNum(isAtk, kind);
    return ::IsTrap(kind) && !isAtk ? data.TrapHP(kind) : 0;
  };
  if (round == -1) return figureOf(StartAsRound());
  // Uses find because the method is const and must not add a round; a round that isn't stored
  // gives 0.
  const auto found = roundData.find(round);
  return round < 0 || round >= TotalRoundInThisBattle || found == roundData.end() ? 0
                                                                                  : figureOf(found->second);
}

// Here isAtk names the side whose heroes did the killing, so one side's losses are found by asking
// for the other.
int32_t ECSBattleData::GetHeroKillUnitTotalNum(int32_t round, bool isAtk, EntityType kind) const {
  return SumOfHeroes(SideOf(*this, round, isAtk), &ST_HeroBattleInfo_PB::killList, kind);
}

int32_t ECSBattleData::GetHeroRecoveryUnitTotalNum(int32_t round, bool isAtk, EntityType kind) const {
  return SumOfHeroes(SideOf(*this, round, isAtk), &ST_HeroBattleInfo_PB::recoveryList, kind);
}

int32_t ECSBattleData::GetUnitKillEnemyUnitTotalNum(int32_t round, bool isAtk, EntityType kind) const {
  return KillsOfCorps(SideOf(*this, round, isAtk), IsUnit, kind);
}

// Traps are read from the defender's side only, so there is no side to pass.
int32_t ECSBattleData::GetTrapKillUnitTotalNum(int32_t round, EntityType kind) const {
  return KillsOfCorps(SideOf(*this, round, false), IsTrap, kind);
}

std::string ECSBattleData::ExportBattleData() const {
  using enum EntityType;
  std::string table = engine::Concat("总轮数:", TotalRoundInThisBattle,
                                     "\nround\tside\tkind\tbefore\tafter heroes\tafter troops\tend\n");
  for (int32_t round = 0; round < TotalRoundInThisBattle; ++round)
    for (const bool isAtk : {true, false})
      for (const EntityType kind : {Infantry, Tank, Armor, Plane}) {
        // In round 0 this asks for round -1, the state at the start.
        const int64_t before = GetUnitNumInRound(round - 1, isAtk, kind);
        // Losses come from the other side's heroes and recoveries from its own: 1000 before, 200
        // killed and 50 recovered leave 850.
        const int64_t afterHeroes = before - GetHeroKillUnitTotalNum(round, !isAtk, kind) +
                                    GetHeroRecoveryUnitTotalNum(round, isAtk, kind);
        // Only attackers lose units to traps. From 850, with 300 killed by troops and 50 by traps,
        // an attacker is left with 500.
        const int64_t afterTroops = afterHeroes - GetUnitKillEnemyUnitTotalNum(round, !isAtk, kind) -
                                    (isAtk ? GetTrapKillUnitTotalNum(round, kind) : 0);
        // The last column is the stored figure and not a computed one, so it can be held against
        // the column before it.
        table +=
            engine::Concat(round, isAtk ? "\tAtk\t" : "\tDef\t", NameOf(kind), '\t', before, '\t',
                           afterHeroes, '\t', afterTroops, '\t', GetUnitNumInRound(round, isAtk, kind), '\n');
      }
  return table;
}
