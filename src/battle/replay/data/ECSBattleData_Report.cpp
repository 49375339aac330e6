// Reading a server's report.
#include <set>

#include "app/log/GS_GameLog.h"
#include "battle/replay/data/CappedCount.h"
#include "battle/replay/data/ECSBattleData.h"
#include "config/LC_DBManager.h"
#include "protocol/Battle.h"

using namespace Protocol;

namespace {

const CF_UnitConfig::DataEntry* UnitRow(int64_t unitID) {
  if (!std::in_range<int32_t>(unitID)) return nullptr;
  return LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(static_cast<int32_t>(unitID));
}

bool IsComplete(const std::shared_ptr<ST_RoundBaseInfo_PB>& side) {
  return side && std::ranges::all_of(side->heroList, [](const auto& hero) { return bool(hero->useSkill); });
}

bool IsComplete(const ST_BattleInfo_PB& report) {
  if (!report.atkSimpleStartInfo || !report.defSimpleStartInfo || report.roundInfo.empty()) return false;
  std::set<size_t> numbers;  // from 0 on, without gaps
  return std::ranges::all_of(report.roundInfo, [&](const auto& round) {
    return IsComplete(round->atkRoundInfo) && IsComplete(round->defRoundInfo) &&
           round->round < report.roundInfo.size() && numbers.insert(round->round).second;
  });
}

ECS_Battle_Round_HeroSkillData ReadCast(bool isAtk, const ST_HeroBattleInfo_PB& hero) {
  ECS_Battle_Round_HeroSkillData cast{
      .IsAtk = isAtk,
      .HeroID = static_cast<int32_t>(hero.heroID),
      .SkillID = static_cast<int32_t>(hero.useSkill->skillID),
      .Order = CappedCount(hero.useOrder),
      .Target = ECSBattleData::GetUnitEntityTpyeByBuffActionUnit(hero.useSkill->targetType)};

  uint64_t ownPower = 0, enemyPower = 0;  // unsigned, so that absurd figures wrap around
  for (const auto& killed : hero.killList)
    if (const auto* row = UnitRow(killed->unitid)) {
      const uint64_t count = CappedCount(killed->unitnum);
      cast.KillList.push_back(ECSBattleData::GetUnitEntityTypeByUnitID(killed->unitid));
      cast.SkillEffect.RemoveChange(!isAtk, cast.KillList.back(), count);
      enemyPower -= count * static_cast<uint64_t>(row->Power);
    }
  for (const auto& healed : hero.recoveryList)
    if (const auto* row = UnitRow(healed->unitid)) {
      const uint64_t count = CappedCount(healed->unitnum);
      cast.RecoverList.push_back(ECSBattleData::GetUnitEntityTypeByUnitID(healed->unitid));
      cast.SkillEffect.AddChange(isAtk, cast.RecoverList.back(), count);
      ownPower += count * static_cast<uint64_t>(row->Power);
    }
  cast.AtkPowerEffect = static_cast<int64_t>(isAtk ? ownPower : enemyPower);
  cast.DefPowerEffect = static_cast<int64_t>(isAtk ? enemyPower : ownPower);
  return cast;
}

// Kinds that the side leaves out keep the figures that the round has.
void ReadSide(bool isAtk, const ST_RoundBaseInfo_PB& side, ECS_Battle_Round_Data& round) {
  (isAtk ? round.AtkPower : round.DefPower) = side.curPower;
  for (const auto& corps : side.CorpList) {
    const EntityType kind = ECSBattleData::ChangeUnitTypeFromServerToClient(corps->unitType);
    if (IsUnit(kind)) round.UnitNum(isAtk, kind) = CappedCount(corps->unitNum);
    if (IsTrap(kind) && !isAtk) round.TrapHP(kind) = CappedCount(corps->unitNum);
  }
  for (size_t slot = 0; slot < heroSlots; ++slot)
    round.HeroID(isAtk, slot) =
        slot < side.heroList.size() ? static_cast<int32_t>(side.heroList[slot]->heroID) : 0;
  for (const auto& hero : side.heroList)
    if (hero->useSkill->skillID != 0 && hero->useOrder != 0)
      round.HeroCastSkillList.push_back(ReadCast(isAtk, *hero));
}

// `round` comes with the figures of the one before.
void ReadRound(const ST_BattleRoundInfo_PB& info, ECS_Battle_Round_Data& round) {
  const auto& wall = info.defRoundInfo->wallHp;
  round.Round = static_cast<int32_t>(info.round);
  round.WallHP = wall ? CappedCount(wall->afterHp) : 0;
  round.HeroCastSkillList.clear();
  ReadSide(true, *info.atkRoundInfo, round);
  ReadSide(false, *info.defRoundInfo, round);
  std::ranges::stable_sort(round.HeroCastSkillList, {}, &ECS_Battle_Round_HeroSkillData::Order);
}

// A side that began without power has lost everything, unless the wall still stands.
float LostFraction(uint64_t startPower, uint64_t lastPower, int32_t lastWallHP) {
  if (startPower == 0) return lastWallHP > 0 ? 0 : 1;
  return 1 - static_cast<float>(lastPower) / static_cast<float>(startPower);
}

}  // namespace

bool ECSBattleData::UpdateAssetData(std::shared_ptr<ST_BattleInfo_PB> report) {
  if (!report || !IsComplete(*report)) return false;
  ReUse();
  CacheBattlePB = report;
  BattleDebugInfo.emplace();
  atkFormationType = ChangeFormationFromServerToClient(report->atkFormation);
  defFormationType = ChangeFormationFromServerToClient(report->defFormation);
  _readStart(true, *report->atkSimpleStartInfo);
  _readStart(false, *report->defSimpleStartInfo);

  const auto& wall = report->roundInfo.front()->defRoundInfo->wallHp;
  HasWallInThisBattle = wall != nullptr;
  StartWallHP = wall ? CappedCount(wall->beforeHp) : 0;

  TotalRoundInThisBattle = CappedCount(report->roundInfo.size());
  GS_GameLog::LogFormat("总回合数目:{0}", TotalRoundInThisBattle);
  ECS_Battle_Round_Data round = StartAsRound();
  for (const auto& info : report->roundInfo) {
    ReadRound(*info, round);
    roundData[round.Round] = round;
  }

  const ECS_Battle_Round_Data& last = roundData.at(TotalRoundInThisBattle - 1);
  FailerPowerLostRatio = IsAtkWin ? LostFraction(StartDefPower, last.DefPower, last.WallHP)
                                  : LostFraction(StartAtkPower, last.AtkPower, last.WallHP);
  _writeSettings();
  return true;
}

void ECSBattleData::_readStart(bool isAtk, const ST_SimpleStartInfo_PB& start) {
  (isAtk ? StartAtkPower : StartDefPower) = start.allStartPower;
  for (const auto& shown : start.showUnit)
    if (IsUnit(shown->showUnitType))
      StartLevel(isAtk, ChangeUnitTypeFromServerToClient(shown->showUnitType)) =
          GetUnitLevelByUnitID(shown->showUnitID);
  if (start.startHeroList.size() <= heroSlots)
    for (size_t slot = 0; slot < start.startHeroList.size(); ++slot)
      HeroID(isAtk, slot) = static_cast<int32_t>(start.startHeroList[slot]);
  for (const auto& units : start.startUnitList) {
    const EntityType kind = ChangeUnitTypeFromServerToClient(units->unitType);
    if (::IsUnit(kind)) StartNum(isAtk, kind) = CappedCount(units->unitCount);
    if (::IsTrap(kind) && !isAtk) StartTrapHP(kind) = CappedCount(units->unitCount);
  }
}

// ---------------------------------------------------------------- the server's numbers for kinds and units

EntityType ECSBattleData::ChangeUnitTypeFromServerToClient(int64_t serverUnitType) {
  using enum EntityType;
  static constexpr EntityType kinds[] = {noEntityType, Tank,         Infantry,      Armor,
                                         Plane,        Trap_Tank,    Trap_Infantry, Trap_Armor,
                                         Trap_Plane,   noEntityType, Wall};
  return serverUnitType >= 0 && serverUnitType < std::ssize(kinds) ? kinds[serverUnitType] : noEntityType;
}

EntityType ECSBattleData::GetUnitEntityTpyeByBuffActionUnit(int64_t actionUnit) {
  const EntityType kind = ChangeUnitTypeFromServerToClient(actionUnit);
  return ::IsUnit(kind) || kind == EntityType::Wall ? kind : EntityType::UnKnown;
}

EntityType ECSBattleData::GetUnitEntityTypeByUnitID(int64_t unitID) {
  const auto* row = UnitRow(unitID);
  const EntityType kind = row ? ChangeUnitTypeFromServerToClient(row->UnitPosType) : noEntityType;
  return kind == noEntityType ? EntityType::UnKnown : kind;
}

std::string ECSBattleData::GetUnitNameByUnitID(int64_t unitID) {
  const auto* row = UnitRow(unitID);
  return row ? std::string(row->Descript) : std::string();
}
