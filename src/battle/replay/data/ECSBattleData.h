#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>

#include "battle/replay/data/ECS_Battle_Round_Data.h"
#include "engine/core/Math.h"
#include "engine/core/Singletons.h"

namespace Protocol {
struct ST_BattleInfo_PB;
struct ST_SimpleStartInfo_PB;
struct ST_Vector4IntList_PB;
}  // namespace Protocol

// Where a group was last seen.
struct ECSBattleUnitPosition {
  TeamType team = TeamType::Team_Atk;
  EntityType entityType = EntityType::Armor;
  engine::Vector3 position;
};

// The battle that is replayed: how both sides begin, and how they stand after each round. Filling it also
// writes into the battle's Setting who is to be put on the field.
class ECSBattleData {
 public:
  static constexpr float ROUND_TIME = 5;
  static constexpr int32_t REAL_BATTLE_ROUND = 8;
  static constexpr bool EnableBattleDebug = false;

  static ECSBattleData* Instance() { return engine::PerGame<ECSBattleData>(); }

  // ---- The ways to fill it

  // Reads a server's report; IsAtkWin must be set before. False, and nothing changes, for one that is missing
  // or incomplete.
  bool UpdateAssetData(std::shared_ptr<Protocol::ST_BattleInfo_PB> report);
  // The result of a stage, whose report is read next.
  void SavePvEData(uint32_t mapID, bool isWin, std::shared_ptr<Protocol::ST_Vector4IntList_PB> reward,
                   uint32_t star);
  void UpdateAssetData_TutorialBattle();
  // These two leave the armies of the settings as they are.
  void UpdateAssetData_SimulateBattle(bool hasWall);
  void UpdateAssetData_ConsoleBattle();  // without rounds, wall or heroes
  // Forgets the start figures and the rounds, and goes back to speed 1.
  void ReUse();

  // ---- How many units the field shows

  // Sets the caps by the device's quality tier.
  void InitMaxUnitNum(int32_t quality);
  void UpdateUnitNumRate();

  // ---- Where the groups are

  void ClearCachePositions() { CachePositions.clear(); }
  void AddCachePositions(const ECSBattleUnitPosition& group) { CachePositions.push_back(group); }
  std::vector<engine::Vector3> GetCachePositions(TeamType team, std::span<const EntityType> kinds) const;
  std::vector<engine::Vector3> GetCachePositions(TeamType team, EntityType kind) const {
    return GetCachePositions(team, {&kind, 1});
  }

  // ---- The figures of a round; 0 for one that the battle doesn't have

  // After that round; -1 stands for the start. Of a trap, its hit points.
  int32_t GetUnitNumInRound(int32_t round, bool isAtk, EntityType kind) const;
  // How many units of that kind the side's heroes, troops or traps killed or healed.
  int32_t GetHeroKillUnitTotalNum(int32_t round, bool isAtk, EntityType kind) const;
  int32_t GetHeroRecoveryUnitTotalNum(int32_t round, bool isAtk, EntityType kind) const;
  int32_t GetUnitKillEnemyUnitTotalNum(int32_t round, bool isAtk, EntityType kind) const;
  int32_t GetTrapKillUnitTotalNum(int32_t round, EntityType kind) const;
  // All of them as a table, for developers.
  std::string ExportBattleData() const;

  // ---- The server's numbers for kinds and units

  static constexpr EntityType noEntityType{-1};
  static EntityType ChangeUnitTypeFromServerToClient(int64_t serverUnitType);  // noEntityType for others
  static EntityType GetUnitEntityTpyeByBuffActionUnit(int64_t actionUnit);     // UnKnown for traps and others
  static EntityType GetUnitEntityTypeByUnitID(int64_t unitID);                 // UnKnown for others
  static EntityType ChangeUnitIDToEntityType(int64_t unitID) { return GetUnitEntityTypeByUnitID(unitID); }
  static std::string GetUnitNameByUnitID(int64_t unitID);
  static bool IsUnit(int64_t serverUnitType) {
    return ::IsUnit(ChangeUnitTypeFromServerToClient(serverUnitType));
  }
  static bool IsTrap(int64_t serverUnitType) {
    return ::IsTrap(ChangeUnitTypeFromServerToClient(serverUnitType));
  }
  // Reported battles are all shown in one formation, with the models of the first level.
  static FormationType ChangeFormationFromServerToClient(uint32_t) { return usualFormation; }
  static int32_t GetUnitLevelByUnitID(int64_t) { return 1; }

  // ---- The fields below, by side, kind and slot

  int32_t& StartNum(bool isAtk, EntityType type);
  int32_t& StartLevel(bool isAtk, EntityType type);
  int32_t& StartTrapHP(EntityType type);
  int32_t& HeroID(bool isAtk, size_t slot);
  int32_t& MaxNum(EntityType type);
  float& NumRate(bool isAtk, EntityType type);
  // The start figures, as if they were those of a round before the first.
  ECS_Battle_Round_Data StartAsRound() const;

  std::shared_ptr<Protocol::ST_BattleInfo_PB> CacheBattlePB;  // the last report
  int32_t TotalRoundInThisBattle = 0;
  std::map<int32_t, ECS_Battle_Round_Data> roundData;  // by the report's numbers, which begin at 0

  uint64_t StartAtkPower = 0;
  int32_t StartAtkArmorNum = 0, StartAtkInfantryNum = 0, StartAtkPlaneNum = 0, StartAtkTankNum = 0;
  int32_t StartAtkArmorLevel = 1, StartAtkInfantryLevel = 1, StartAtkPlaneLevel = 1, StartAtkTankLevel = 1;
  int32_t Atk_Hero_0_ID = 0, Atk_Hero_1_ID = 0, Atk_Hero_2_ID = 0;
  FormationType atkFormationType = usualFormation;

  uint64_t StartDefPower = 0;
  int32_t StartDefArmorNum = 0, StartDefInfantryNum = 0, StartDefPlaneNum = 0, StartDefTankNum = 0;
  int32_t StartDefArmorLevel = 1, StartDefInfantryLevel = 1, StartDefPlaneLevel = 1, StartDefTankLevel = 1;
  int32_t Def_Hero_0_ID = 0, Def_Hero_1_ID = 0, Def_Hero_2_ID = 0;
  FormationType defFormationType = usualFormation;

  bool HasWallInThisBattle = false;  // picks the scene; the wall itself stands only with hit points
  int32_t StartWallHP = 0;
  int32_t StartTrapArmorHP = 0, StartTrapInfantryHP = 0, StartTrapPlaneHP = 0, StartTrapTankHP = 0;

  bool IsAtkWin = false;
  float FailerPowerLostRatio = 1;  // the fraction of its power that the loser has lost in the end

  // The field shows no more units of a side than these.
  int32_t MaxArmorNum = 60, MaxInfantryNum = 1600, MaxPlaneNum = 40, MaxTankNum = 80;
  // The fraction of its units that it shows.
  float AtkArmorNumRate = 1, AtkInfantryNumRate = 1, AtkPlaneNumRate = 1, AtkTankNumRate = 1;
  float DefArmorNumRate = 1, DefInfantryNumRate = 1, DefPlaneNumRate = 1, DefTankNumRate = 1;

  bool IsPvE = false;
  uint32_t PvE_MapID = 0;  // 0: no stage of the campaign
  int32_t PvE_SceneID = 0;
  bool PvE_Win = false;
  std::shared_ptr<Protocol::ST_Vector4IntList_PB> PvE_Rewards;
  uint32_t PvE_Star = 0;

  std::optional<std::vector<std::string>> BattleDebugInfo;  // none before the first report
  std::vector<ECSBattleUnitPosition> CachePositions;

 private:
  static constexpr FormationType usualFormation = FormationType::Infantry_Tank_Armor;

  void _readStart(bool isAtk, const Protocol::ST_SimpleStartInfo_PB& start);
  void _writeSettings();
};
