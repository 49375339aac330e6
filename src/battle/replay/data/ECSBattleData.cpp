#include "battle/replay/data/ECSBattleData.h"

#include "battle/replay/BattleFlags.h"
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/world/BattleController.h"
#include "config/LC_DBManager.h"
#include "engine/core/Log.h"
#include "util/UT_Helper.h"

namespace {

// In the order of unitKinds: armour, infantry, planes, tanks.
using PerKind = std::array<int32_t, std::size(unitKinds)>;

constexpr PerKind NO_INSTANCE_CAPS{15, 200, 10, 20};
constexpr PerKind LOW_CAPS{15, 400, 10, 20};
constexpr PerKind MID_CAPS{30, 800, 20, 40};
constexpr PerKind HIGH_CAPS{60, 1600, 40, 80};

}  // namespace

// ---------------------------------------------------------------- filling it

void ECSBattleData::ReUse() {
  engine::Log::Info("ReUSE ECSBATTLE DATA");
  StartAtkPower = StartDefPower = 0;
  for (const bool isAtk : {true, false}) {
    for (const EntityType kind : unitKinds) {
      StartNum(isAtk, kind) = 0;
      StartLevel(isAtk, kind) = 1;
      NumRate(isAtk, kind) = 1;
    }
    for (size_t slot = 0; slot < heroSlots; ++slot) HeroID(isAtk, slot) = 0;
  }
  HasWallInThisBattle = false;
  StartWallHP = 0;
  for (const EntityType kind : trapKinds) StartTrapHP(kind) = 0;
  atkFormationType = defFormationType = usualFormation;
  FailerPowerLostRatio = 1;
  roundData.clear();
  BattleFlags::Instance()->SetSpeed(BattleSpeedEnum::Speed_1);
}

void ECSBattleData::_writeSettings() {
  Setting& setting = SettingManager::SettingData();
  setting.Formation_Atk_Type = atkFormationType;
  setting.Formation_Def_Type = defFormationType;
  for (const bool isAtk : {true, false}) {
    for (const EntityType kind : unitKinds) {
      SettingManager::SetSpawnNum(isAtk, kind, std::min(MaxNum(kind), StartNum(isAtk, kind)));
      SettingManager::SetSpawnUnitLevel(isAtk, kind, StartLevel(isAtk, kind));
    }
    for (size_t slot = 0; slot < heroSlots; ++slot) setting.HeroID(isAtk, slot) = HeroID(isAtk, slot);
  }
  setting.WallHP = StartWallHP;
  for (const EntityType kind : trapKinds) SettingManager::SetSpawnTrapHP(kind, StartTrapHP(kind));
}

void ECSBattleData::SavePvEData(uint32_t mapID, bool isWin,
                                std::shared_ptr<Protocol::ST_Vector4IntList_PB> reward, uint32_t star) {
  IsPvE = true;
  PvE_MapID = mapID;
  if (mapID != 0) {
    const auto* stage =
        LC_DBManager::Instance()->m_kCSVMapListConfig->GetEntryPtr(static_cast<int32_t>(mapID));
    PvE_SceneID = stage ? stage->SceneID : 0;
  }
  PvE_Win = isWin;
  PvE_Rewards = std::move(reward);
  PvE_Star = star;
}

void ECSBattleData::UpdateAssetData_TutorialBattle() {
  constexpr PerKind attackers{100, 3000, 50, 100}, attackerLevels{2, 2, 3, 3}, defenders{20, 800, 10, 50};
  constexpr int32_t rounds = 15, roundsWithWall = 4, wallHP = 2000, trapHP = 100;
  constexpr uint64_t power = 10000;

  ReUse();
  StartAtkPower = StartDefPower = 1;
  for (size_t i = 0; i < std::size(unitKinds); ++i) {
    StartNum(true, unitKinds[i]) = attackers[i];
    StartLevel(true, unitKinds[i]) = attackerLevels[i];
    StartNum(false, unitKinds[i]) = defenders[i];
  }
  HasWallInThisBattle = true;
  StartWallHP = wallHP;
  for (const EntityType kind : trapKinds) StartTrapHP(kind) = 1;
  IsAtkWin = false;

  TotalRoundInThisBattle = rounds;
  for (int32_t number = 0; number < rounds; ++number) {
    ECS_Battle_Round_Data& round = roundData[number] = StartAsRound();
    round.AtkPower = round.DefPower = power;
    round.WallHP = number < roundsWithWall ? wallHP : 0;
    for (const EntityType kind : trapKinds) round.TrapHP(kind) = number < roundsWithWall ? trapHP : 0;
  }

  _writeSettings();
  for (const EntityType kind : trapKinds) SettingManager::SetSpawnTrapHP(kind, trapHP);
}

void ECSBattleData::UpdateAssetData_SimulateBattle(bool hasWall) {
  constexpr int32_t rounds = 20;
  ReUse();
  HasWallInThisBattle = hasWall;
  const int32_t wallHP = hasWall ? SettingManager::SettingData().WallHP : 0;
  // The wall stands for as many rounds as it has hit points.
  for (int32_t number = 0; number < rounds; ++number) roundData[number].WallHP = number < wallHP ? wallHP : 0;
}

void ECSBattleData::UpdateAssetData_ConsoleBattle() {
  ReUse();
  IsPvE = false;
  TotalRoundInThisBattle = 0;
  SettingManager::SettingData().WallHP = 0;
  SettingManager::SettingData().ClearHeroes();
}

// ---------------------------------------------------------------- how many units the field shows

void ECSBattleData::InitMaxUnitNum(int32_t quality) {
  const PerKind& caps = !BattleController::IsUseHighQualtiy()  ? NO_INSTANCE_CAPS
                        : quality == UT_Helper::HIGH_QUALITY   ? HIGH_CAPS
                        : quality == UT_Helper::MIDDLE_QUALITY ? MID_CAPS
                                                               : LOW_CAPS;
  for (size_t i = 0; i < caps.size(); ++i) MaxNum(unitKinds[i]) = caps[i];
}

void ECSBattleData::UpdateUnitNumRate() {
  for (const bool isAtk : {true, false})
    for (const EntityType kind : unitKinds) {
      const int32_t cap = MaxNum(kind), count = StartNum(isAtk, kind);
      NumRate(isAtk, kind) = count > cap ? static_cast<float>(cap) / static_cast<float>(count) : 1;
    }
}

// ---------------------------------------------------------------- where the groups are

std::vector<engine::Vector3> ECSBattleData::GetCachePositions(TeamType team,
                                                              std::span<const EntityType> kinds) const {
  std::vector<engine::Vector3> positions;
  for (const ECSBattleUnitPosition& group : CachePositions)
    if (group.team == team && std::ranges::find(kinds, group.entityType) != kinds.end())
      positions.push_back(group.position);
  return positions;
}

// ---------------------------------------------------------------- the fields by side, kind and slot

int32_t& ECSBattleData::StartNum(bool isAtk, EntityType type) {
  return isAtk ? OfKind(type, StartAtkArmorNum, StartAtkInfantryNum, StartAtkPlaneNum, StartAtkTankNum)
               : OfKind(type, StartDefArmorNum, StartDefInfantryNum, StartDefPlaneNum, StartDefTankNum);
}

int32_t& ECSBattleData::StartLevel(bool isAtk, EntityType type) {
  if (isAtk)
    return OfKind(type, StartAtkArmorLevel, StartAtkInfantryLevel, StartAtkPlaneLevel, StartAtkTankLevel);
  return OfKind(type, StartDefArmorLevel, StartDefInfantryLevel, StartDefPlaneLevel, StartDefTankLevel);
}

int32_t& ECSBattleData::StartTrapHP(EntityType type) {
  return OfKind(type, StartTrapArmorHP, StartTrapInfantryHP, StartTrapPlaneHP, StartTrapTankHP);
}

int32_t& ECSBattleData::HeroID(bool isAtk, size_t slot) {
  return isAtk ? OfSlot(slot, Atk_Hero_0_ID, Atk_Hero_1_ID, Atk_Hero_2_ID)
               : OfSlot(slot, Def_Hero_0_ID, Def_Hero_1_ID, Def_Hero_2_ID);
}

int32_t& ECSBattleData::MaxNum(EntityType type) {
  return OfKind(type, MaxArmorNum, MaxInfantryNum, MaxPlaneNum, MaxTankNum);
}

float& ECSBattleData::NumRate(bool isAtk, EntityType type) {
  return isAtk ? OfKind(type, AtkArmorNumRate, AtkInfantryNumRate, AtkPlaneNumRate, AtkTankNumRate)
               : OfKind(type, DefArmorNumRate, DefInfantryNumRate, DefPlaneNumRate, DefTankNumRate);
}

ECS_Battle_Round_Data ECSBattleData::StartAsRound() const {
  return {.WallHP = StartWallHP,
          .AtkPower = StartAtkPower,
          .DefPower = StartDefPower,
          .TrapArmorHP = StartTrapArmorHP,
          .TrapInfantryHP = StartTrapInfantryHP,
          .TrapPlaneHP = StartTrapPlaneHP,
          .TrapTankHP = StartTrapTankHP,
          .AtkArmorNum = StartAtkArmorNum,
          .AtkInfantryNum = StartAtkInfantryNum,
          .AtkPlaneNum = StartAtkPlaneNum,
          .AtkTankNum = StartAtkTankNum,
          .DefArmorNum = StartDefArmorNum,
          .DefInfantryNum = StartDefInfantryNum,
          .DefPlaneNum = StartDefPlaneNum,
          .DefTankNum = StartDefTankNum};
}
