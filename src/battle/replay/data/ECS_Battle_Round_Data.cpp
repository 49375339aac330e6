/*
 * Turns a side and a kind or slot into one of the separately named fields, so that callers can
 * loop over kinds. The writable accessors choose the field, and the read-only ones go through them
 * and return a copy of the number.
 */
#include "battle/replay/data/ECS_Battle_Round_Data.h"

uint64_t ECS_Battle_Round_SkillEffect::GetChangeNum(bool isAtk, EntityType type) const {
  const auto& changes = isAtk ? atkChangeDic : defChangeDic;
  const auto found = changes.find(type);
  // A kind without an entry has not been changed, and the lookup adds none.
  return found == changes.end() ? 0 : found->second;
}

int32_t& ECS_Battle_Round_Data::UnitNum(bool isAtk, EntityType type) {
  // All the fields have the same type, so a swapped pair would still compile.
  return isAtk ? OfKind(type, AtkArmorNum, AtkInfantryNum, AtkPlaneNum, AtkTankNum)
               : OfKind(type, DefArmorNum, DefInfantryNum, DefPlaneNum, DefTankNum);
}

int32_t ECS_Battle_Round_Data::UnitNum(bool isAtk, EntityType type) const {
  return const_cast<ECS_Battle_Round_Data*>(this)->UnitNum(isAtk, type);
}

int32_t& ECS_Battle_Round_Data::TrapHP(EntityType type) {
  return OfKind(type, TrapArmorHP, TrapInfantryHP, TrapPlaneHP, TrapTankHP);
}

int32_t ECS_Battle_Round_Data::TrapHP(EntityType type) const {
  return const_cast<ECS_Battle_Round_Data*>(this)->TrapHP(type);
}

int32_t& ECS_Battle_Round_Data::HeroID(bool isAtk, size_t slot) {
  return isAtk ? OfSlot(slot, AtkHero_0_ID, AtkHero_1_ID, AtkHero_2_ID)
               : OfSlot(slot, DefHero_0_ID, DefHero_1_ID, DefHero_2_ID);
}
