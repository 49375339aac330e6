#pragma once

#include <map>

#include "battle/replay/settings/BulletSetting.h"
#include "battle/replay/settings/Setting.h"

// The battle's two settings, loaded from the built-in resources when they are first used. A change is one of
// the loaded asset. Asking for an asset or a kind that isn't there throws. For the main thread.
class SettingManager {
 public:
  static Setting& SettingData();
  static BulletSetting& BulletSettingData();

  // Of two entries for one kind, the later counts.
  static const std::map<EntityType, UnitProperty*>& UnitPropDic();
  static const std::map<EntityType, TrapProperty*>& TrapPropDic();
  static const std::map<BulletType, BulletData*>& BulletDic();

  static UnitProperty& Unit(EntityType entityType);
  static TrapProperty& Trap(EntityType entityType);
  static const FighterProperty& UnitOrTrap(EntityType entityType);

  static int32_t GetSpawnNum(bool isAtk, EntityType entityType);
  static void SetSpawnNum(bool isAtk, EntityType entityType, int32_t num);
  static int32_t GetSpawnUnitLevel(bool isAtk, EntityType entityType);
  static void SetSpawnUnitLevel(bool isAtk, EntityType entityType, int32_t level);
  static int32_t GetTrapHP(EntityType entityType) { return Trap(entityType).AliveTime; }
  static void SetSpawnTrapHP(EntityType entityType, int32_t hp) { Trap(entityType).AliveTime = hp; }

  static int32_t GetUnitExtraDistanceLine(EntityType entityType) { return Unit(entityType).ExtraHeightLine; }
  static float GetUnitExtraDistanceWhenSpecialLine(EntityType entityType) {
    return Unit(entityType).ExtraHeightPerSpecialLine;
  }
  static float GetSpawnDistanceInGroup(EntityType entityType) {
    return Unit(entityType).SpawnDistanceInGroup;
  }

 private:
  static SettingManager& _instance();

  engine::Held<Setting> settingData;
  engine::Held<BulletSetting> bulletSettingData;
  std::map<EntityType, UnitProperty*> unitPropDic;
  std::map<EntityType, TrapProperty*> trapPropDic;
  std::map<BulletType, BulletData*> bulletDic;
};
