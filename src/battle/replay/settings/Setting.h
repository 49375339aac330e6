#pragma once

#include <vector>

#include "battle/replay/BattleTypes.h"
#include "engine/core/Asset.h"
#include "engine/core/Math.h"

// What a kind of unit and a kind of trap both have.
struct FighterProperty {
  EntityType entityType = EntityType::Armor;
  engine::Vector3 Scale{1, 1, 1};
  engine::Vector3 ShadowScale{3, 3, 3};
  engine::Vector3 BulletOffset{0, 2, 0};  // of its muzzle
  float Attack_Inteval = 3;               // seconds between two shots
};

struct UnitProperty : FighterProperty {
  int32_t SpawnAtkNum = 500, LevelAtk = 2;
  int32_t SpawnDefNum = 500, LevelDef = 2;
  float SpawnDistanceInGroup = 5;       // between the slots of a block
  int32_t ExtraHeightLine = 1;          // the rows of a block fall into so many runs
  float ExtraHeightPerSpecialLine = 0;  // the gap between two runs
};
void Describe(engine::Class<UnitProperty>& type);

struct TrapProperty : FighterProperty {
  int32_t AliveTime = 0;  // its hit points
};
void Describe(engine::Class<TrapProperty>& type);

// The measures of a battle, and who takes part in it. Each battle writes its own figures over those of the
// asset.
class Setting : public engine::Asset {
 public:
  // Of the slots 0 to 2.
  int32_t& HeroID(bool isAtk, size_t slot);
  void ClearHeroes();

  float Spawn_Nav_Width = 75;             // of a divide
  float Divide_Distance = 10;             // the gap between two
  int32_t Extra_Nav_Unit_Num = 100;       // so many units earn an army one more divide
  int32_t Max_Nav_Num = 8;                // divides at most
  engine::Vector2 Move_Delay_Time{0, 5};  // a divide sets out after so many seconds: least, most
  FormationType Formation_Atk_Type = FormationType::Infantry_Tank_Armor;
  FormationType Formation_Def_Type = FormationType::Infantry_Tank_Armor;

  int32_t Spawn_Group_Width = 10, Spawn_Group_Height = 10;  // the slots of the block that is made next
  float Spawn_Distance_Between_Group = 5;
  float Group_MoveSpeed = 5;
  float Group_Attack_Distance = 30;
  float Attack_Distance_Extra_Per_Line = 5;
  float InfantryDeadFlyTime = 0.5f;

  std::vector<UnitProperty> Units;
  std::vector<TrapProperty> Traps;
  int32_t WallHP = 0;  // 0: there is none

  float Hero_Scale = 5;
  int32_t Atk_Hero_0_ID = 0, Atk_Hero_1_ID = 0, Atk_Hero_2_ID = 0;  // 0: none
  int32_t Def_Hero_0_ID = 0, Def_Hero_1_ID = 0, Def_Hero_2_ID = 0;
};
void Describe(engine::Class<Setting>& type);
