#include "battle/replay/settings/Setting.h"

#include "engine/core/Class.h"

int32_t& Setting::HeroID(bool isAtk, size_t slot) {
  return isAtk ? OfSlot(slot, Atk_Hero_0_ID, Atk_Hero_1_ID, Atk_Hero_2_ID)
               : OfSlot(slot, Def_Hero_0_ID, Def_Hero_1_ID, Def_Hero_2_ID);
}

void Setting::ClearHeroes() {
  for (size_t slot = 0; slot < heroSlots; ++slot) HeroID(true, slot) = HeroID(false, slot) = 0;
}

template <class T>
static engine::Class<T>& DescribeFighter(engine::Class<T>& type) {
  return type.template Field<&T::entityType>()
      .template Field<&T::Scale>()
      .template Field<&T::ShadowScale>()
      .template Field<&T::BulletOffset>()
      .template Field<&T::Attack_Inteval>();
}

void Describe(engine::Class<UnitProperty>& type) {
  using T = UnitProperty;
  DescribeFighter(type)
      .Field<&T::SpawnAtkNum>()
      .Field<&T::LevelAtk>()
      .Field<&T::SpawnDefNum>()
      .Field<&T::LevelDef>()
      .Field<&T::SpawnDistanceInGroup>()
      .Field<&T::ExtraHeightLine>()
      .Field<&T::ExtraHeightPerSpecialLine>();
}

void Describe(engine::Class<TrapProperty>& type) {
  DescribeFighter(type).Field<&TrapProperty::AliveTime>();
}

void Describe(engine::Class<Setting>& type) {
  using T = Setting;
  using enum EntityType;
  using enum FormationType;
  type.Enum<Armor, Infantry, Plane, Tank, Wall, Trap_Armor, Trap_Infantry, Trap_Plane, Trap_Tank, Hero,
            UnKnown>()
      .Enum<Armor_Infantry_Tank, Armor_Tank_InFantry, Infantry_Armor_Tank, Infantry_Tank_Armor,
            Tank_Armor_Infantry, Tank_Infantry_Armor>()
      .Field<&T::Spawn_Nav_Width>()
      .Field<&T::Divide_Distance>()
      .Field<&T::Extra_Nav_Unit_Num>()
      .Field<&T::Max_Nav_Num>()
      .Field<&T::Move_Delay_Time>()
      .Field<&T::Formation_Atk_Type>()
      .Field<&T::Formation_Def_Type>()
      .Field<&T::Spawn_Group_Width>()
      .Field<&T::Spawn_Group_Height>()
      .Field<&T::Spawn_Distance_Between_Group>()
      .Field<&T::Group_MoveSpeed>()
      .Field<&T::Group_Attack_Distance>()
      .Field<&T::Attack_Distance_Extra_Per_Line>()
      .Field<&T::InfantryDeadFlyTime>()
      .Field<&T::Units>()
      .Field<&T::Traps>()
      .Field<&T::WallHP>()
      .Field<&T::Hero_Scale>()
      .Field<&T::Atk_Hero_0_ID>()
      .Field<&T::Atk_Hero_1_ID>()
      .Field<&T::Atk_Hero_2_ID>()
      .Field<&T::Def_Hero_0_ID>()
      .Field<&T::Def_Hero_1_ID>()
      .Field<&T::Def_Hero_2_ID>();
}
