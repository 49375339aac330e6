#pragma once

#include <map>
#include <vector>

#include "battle/replay/BattleTypes.h"

// How a skill changes the numbers of units.
struct ECS_Battle_Round_SkillEffect {
  // A loss wraps around; the low 32 bits are the signed change.
  uint64_t GetChangeNum(bool isAtk, EntityType type) const;
  void AddChange(bool isAtk, EntityType type, uint64_t num) {
    (isAtk ? atkChangeDic : defChangeDic)[type] += num;
  }
  void RemoveChange(bool isAtk, EntityType type, uint64_t num) { AddChange(isAtk, type, 0 - num); }

  std::map<EntityType, uint64_t> atkChangeDic, defChangeDic;
};

// A hero casts a skill.
struct ECS_Battle_Round_HeroSkillData {
  bool IsAtk = false;
  int32_t HeroID = 0;
  int32_t SkillID = 0;
  int32_t Order = 0;  // among the casts of both sides in this round
  std::vector<EntityType> KillList, RecoverList;
  EntityType Target = EntityType::UnKnown;
  ECS_Battle_Round_SkillEffect SkillEffect;
  int64_t AtkPowerEffect = 0, DefPowerEffect = 0;
};

// How things stand after a round, and the skills that were cast in it.
struct ECS_Battle_Round_Data {
  // The fields below, by side, kind and slot.
  int32_t& UnitNum(bool isAtk, EntityType type);
  int32_t UnitNum(bool isAtk, EntityType type) const;
  int32_t& TrapHP(EntityType type);
  int32_t TrapHP(EntityType type) const;
  int32_t& HeroID(bool isAtk, size_t slot);

  int32_t Round = 0;
  int32_t WallHP = 0;
  uint64_t AtkPower = 0, DefPower = 0;
  int32_t TrapArmorHP = 0, TrapInfantryHP = 0, TrapPlaneHP = 0, TrapTankHP = 0;
  int32_t AtkArmorNum = 0, AtkInfantryNum = 0, AtkPlaneNum = 0, AtkTankNum = 0;
  int32_t DefArmorNum = 0, DefInfantryNum = 0, DefPlaneNum = 0, DefTankNum = 0;
  int32_t AtkHero_0_ID = 0, AtkHero_1_ID = 0, AtkHero_2_ID = 0;
  int32_t DefHero_0_ID = 0, DefHero_1_ID = 0, DefHero_2_ID = 0;
  std::vector<ECS_Battle_Round_HeroSkillData> HeroCastSkillList;  // by their order
};
