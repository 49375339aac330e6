#pragma once

#include <memory>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Math.h"
#include "engine/core/OrderedMap.h"

class LC_BattleUnitBase;
namespace Protocol {
enum class AtttibuteType : int32_t;
struct ST_BattleInfo_PB;
struct ST_Unit_PB;
struct ST_UnitAsset_PB;
}  // namespace Protocol

// The rules of the classic battle. An *asset* is a list of unit ids with counts, in which an id may repeat. A
// *square* holds the units of one position of the formation by their level, counted from 0. Null entries and
// units that the table lacks are skipped.
struct LC_BattleHelper {
  using Asset = Protocol::ST_UnitAsset_PB;
  using Square = engine::OrderedMap<int32_t, std::shared_ptr<Protocol::ST_Unit_PB>>;
  using Bonuses = std::vector<Protocol::AtttibuteType>;
  using Units = std::vector<engine::Ref<LC_BattleUnitBase>>;

  // The rows of GameConfig that hold the formulas' parameters.
  static constexpr int32_t _ATK_NUM_PARM = 147, _HP_NUM_PARM = 148, _DEF_NUM_PARM = 149;  // powers of counts
  static constexpr int32_t _DEF_PARM = 150, _REDUCTION_PARM = 151;

  // ---- Damage (LC_BattleHelper_Damage.cpp). Only the player has bonuses: with bDefense the square that is
  // struck is his, else the one that attacks.
  static double CountAttack(const Square& kAttackSquare, bool bDefense, int32_t iUnitType);
  // The fraction of an attack that the square wards off; it may exceed 1.
  static double CountDefense(const Square& kAttackSquare, bool bDefense, int32_t iUnitType);
  static float GetRestrainPara(const Square& kAttackSquare, int32_t iPostion);
  // The hit points of the whole stack and of one of its units. Both stay as they are for an unknown unit.
  static void CountHp(const Square& kDefenseSquare, const Protocol::ST_Unit_PB* kUnit, double& dHp,
                      double& dEffectHp, bool bDefense);
  // These two give the losses and leave the square as it is. Type and position are those of the struck one.
  static std::shared_ptr<Asset> ReduceSquareUnits(const Square& kDefenseSquare, double dTotalDamage,
                                                  bool bDefense);
  static std::shared_ptr<Asset> CountDamage(const Square& kAttackSquare, const Square& kDefenseSquare,
                                            int32_t iUnitType, int32_t iPostion, bool bDefense);
  static double CountAdditionalAttr(double dOriData, const Bonuses& kAttiList);
  static Bonuses GetAttackBuff(int32_t iUnitType, bool bDefense);
  static Bonuses GetDefenseBuff(int32_t iUnitType, bool bDefense);
  static Bonuses GetHpBuff(int32_t iUnitType, bool bDefense);
  // Of the square's first unit.
  static std::vector<int32_t> GetAttackOrder(const Square& kSquareUnitInfo);
  static int32_t GetUnitType(const Square& kSquareUnitInfo);

  // ---- Assets and squares
  static uint64_t CountUnitNum(const Asset& kUnit);
  static engine::OrderedMap<uint32_t, uint64_t> GenUnitInfoByAsset(const Asset& kUnit);  // repeats are summed
  static engine::OrderedMap<int32_t, Square> GenBattleUnitsInfo(const Asset& kUnit);  // by position, from 0
  static bool CheckUnitAsset(const Asset& kUnit);                                     // nothing is left
  static bool CheckSquareHaveUnits(const Square& kSquare);
  static std::shared_ptr<Asset> CopyUnitAsset(const Asset& kUnit);
  // Its troops and monsters, or else its traps.
  static std::shared_ptr<Asset> CreateUnitAsset(const Asset& kUnit, bool bNormal);
  static void DeleteUnits(Square& kSquareUnitInfo, const Asset& kUnit);
  // Of an id that kDes repeats, only the last count stands.
  static void CombineUnitAsset(Asset& kDes, const Asset& kSrc);
  static void DeleteUnitAsset(Asset& kDes, const Asset& kSrc);

  // ---- Targets and outcome
  // A rectangle's range is its width times 1000 plus its height.
  enum Shape { SHAPE_CIRCLE = 1, SHAPE_RECT = 2, SHAPE_ALL = 3 };
  // Adds the defending models in the shape to kLockUnit, and gives the troops that all in it stand for.
  static std::shared_ptr<Asset> LockTargetInShape(const Asset& kUnit, const engine::Vector3& kHitPosition,
                                                  const engine::Quaternion& kRotation, int32_t iShape,
                                                  int32_t iRange, Units& kLockUnit);
  static engine::Vector3 GetCentralGeoCoordinate(const Units& geoCoordinates);  // on the ground

  // The client decides no outcome: a battle has no stars, no rounds of its own and no commander's bonus.
  static int32_t CalRTSBattleStarNum(const Asset* kAttackUnit, const Asset* kDefenseUnit);
  static void StartLocatBattle(const Asset* /*kAttackUnit*/, const Asset* /*kDefenseUnit*/) {}
  static std::shared_ptr<Protocol::ST_BattleInfo_PB> CalLocalBattleOneRound(
      Asset& /*kAttackUnit*/, Asset& /*kDefenseUnit*/, bool& /*bWin*/, int32_t /*iSkillID*/,
      const engine::Vector3& /*kHitPosition*/, const engine::Quaternion& /*kHitRotation*/) {
    return nullptr;
  }
  static float GetHeroCommanderAttribute(int32_t /*iHeroID*/, Protocol::AtttibuteType /*attType*/) {
    return 0;
  }

  // A tween of the shown battle's manager, so it ends with that battle. Without one it is never called.
  static void DelayFunc(engine::Callback<void()> action, float delayTime);
};
