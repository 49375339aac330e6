/*
 * Computes how many troops a square loses when another one strikes it. CountDamage multiplies the
 * attack, the share that the defence lets through and the restraint factor, and ReduceSquareUnits
 * spends the product on the struck stacks one after another. Base values come from the unit table,
 * exponents and divisors from GameConfig, and the player's bonuses from the AS_Attribute store.
 * Nothing here alters the squares, so a caller has to apply the returned losses itself.
 */
#include "battle/classic/rules/LC_BattleHelper.h"
#include "config/LC_DBManager.h"
#include "protocol/Attribute.h"
#include "protocol/Common.h"
#include "protocol/Unit.h"
#include "stores/player/AS_Attribute.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"
#include "util/UT_Math.h"

using Protocol::AtttibuteType;
using Asset = LC_BattleHelper::Asset;
using Bonuses = LC_BattleHelper::Bonuses;
using Square = LC_BattleHelper::Square;
using Row = CF_UnitConfig::DataEntry;
using enum Protocol::AtttibuteType;
using enum Protocol::UnitType;

namespace {

const Row* RowOf(const Protocol::ST_Unit_PB* unit) {
  if (!unit) return nullptr;
  return LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(static_cast<int32_t>(unit->unitid));
}

// A stack of zero troops still counts here, as only its id is looked up.
const Row* FirstRowOf(const Square& square) {
  for (const auto& [level, unit] : square)
    if (const Row* row = RowOf(unit.get())) return row;
  return nullptr;
}

float Parameter(int32_t id) {
  return UT_Math::ParseFloat(LC_Helper::GetGameConfigStringValue(id));
}

// With an exponent of 0.5, 400 troops weigh as much as 20.
float CountPower(uint64_t count, int32_t exponentId) {
  return std::pow(static_cast<float>(count), Parameter(exponentId));
}

// A column of the unit table, summed over all troops of a square.
struct ColumnSum {
  // Weighted by troops: 100 with a value of 10 and 50 with 40 sum to 3000 over 150, a mean of 20.
  // Units without a row are left out of the count too, so they don't dilute the mean. The last
  // known stack decides lastType.
  ColumnSum(const Square& square, int32_t Row::* column) {
    for (const auto& [level, unit] : square) {
      const Row* row = RowOf(unit.get());
      if (!row) continue;
      count += unit->unitnum;
      sum += static_cast<double>(row->*column) * static_cast<double>(unit->unitnum);
      lastType = row->Type;
    }
  }
  // Callers must rule out a count of 0 first, since that would divide zero by zero.
  double Mean() const { return sum / static_cast<double>(count); }

  uint64_t count = 0;
  double sum = 0;
  int32_t lastType = 0;
};

struct TypeBonuses {
  Protocol::UnitType type;
  std::optional<AtttibuteType> attack, defense, hitPoints;
};
constexpr TypeBonuses typeBonuses[] = {
    {UT_NORMAL_TANK, AttackTank, DefenseTank, HPTank},
    {UT_NORMAL_BUBING, AttackBubing, DefenseBubing, HPBubing},
    {UT_NORMAL_JIJIA, AttackJijia, DefenseJijia, HPJijia},
    {UT_NORMAL_FEIJI, AttackFeiji, DefenseFeiji, HPFeiji},
    {UT_PITFALL_DILEI, AttackTrap, {}, {}},
    {UT_PITFALL_BAOLEI, AttackTrap, {}, {}},
    {UT_PITFALL_XIANQUAN, AttackTrap, {}, {}},
    {UT_PITFALL_DAODAN, AttackTrap, {}, {}},
};

// The bonus for the type goes in front of the general ones. A type without a row, or a row without
// this purpose, such as a trap's defence, gets just the general ones.
Bonuses BonusesOf(int32_t type, std::optional<AtttibuteType> TypeBonuses::* purpose, Bonuses ofAllTypes) {
  for (const TypeBonuses& each : typeBonuses)
    if (static_cast<int32_t>(each.type) == type && each.*purpose)
      ofAllTypes.insert(ofAllTypes.begin(), *(each.*purpose));
  return ofAllTypes;
}

}  // namespace

// When the player is the one struck, the attacker is not his and gets no bonuses. The defence and
// hit point lists below work the other way round.
Bonuses LC_BattleHelper::GetAttackBuff(int32_t iUnitType, bool bDefense) {
  return bDefense ? Bonuses()
                  : BonusesOf(iUnitType, &TypeBonuses::attack, {GroupAttack, MonAttack, AttackATK});
}

Bonuses LC_BattleHelper::GetDefenseBuff(int32_t iUnitType, bool bDefense) {
  return bDefense ? BonusesOf(iUnitType, &TypeBonuses::defense, {GroupDefense, AttackDEF}) : Bonuses();
}

Bonuses LC_BattleHelper::GetHpBuff(int32_t iUnitType, bool bDefense) {
  return bDefense ? BonusesOf(iUnitType, &TypeBonuses::hitPoints, {GroupHP, AttackHP}) : Bonuses();
}

// The share counts in ten-thousandths: 2500 with a flat 30 turns 200 into 50 + 200 + 30 = 280.
double LC_BattleHelper::CountAdditionalAttr(double dOriData, const Bonuses& kAttiList) {
  int32_t tenThousandths = 0, flat = 0;
  Store<AS_Attribute>()->GetAttr(kAttiList, tenThousandths, flat);
  return static_cast<double>(static_cast<float>(tenThousandths) / 10000) * dOriData + dOriData + flat;
}

// The type passed in is that of the struck square, so the bonuses go by the attacking square's own
// lastType instead.
double LC_BattleHelper::CountAttack(const Square& kAttackSquare, bool bDefense, int32_t /*iUnitType*/) {
  const ColumnSum attack(kAttackSquare, &Row::Attack);
  if (attack.count == 0) return 0;
  return CountAdditionalAttr(attack.Mean(), GetAttackBuff(attack.lastType, bDefense)) *
         CountPower(attack.count, _ATK_NUM_PARM);
}

double LC_BattleHelper::CountDefense(const Square& kAttackSquare, bool bDefense, int32_t iUnitType) {
  const ColumnSum defense(kAttackSquare, &Row::Defense);
  if (defense.count == 0) return 0;
  const double value = CountAdditionalAttr(defense.Mean(), GetDefenseBuff(iUnitType, bDefense));
  // The first term nears 1 as the value grows, and the second rises with the number of troops. A
  // value of 300 against a parameter of 700 gives 0.3, and a power of 20 over 200 adds 0.1, so 0.4
  // is warded off.
  return value / (value + Parameter(_DEF_PARM)) +
         CountPower(defense.count, _DEF_NUM_PARM) / Parameter(_REDUCTION_PARM);
}

// The column is a list split by bars: from "0.1|0.25" position 1 takes 0.25. Where no entry
// applies, 0 is neutral, because CountDamage adds 1 to it.
float LC_BattleHelper::GetRestrainPara(const Square& kAttackSquare, int32_t iPostion) {
  const Row* row = FirstRowOf(kAttackSquare);
  if (!row) return 0;
  const std::vector<float> restraints = UT_Helper::ParseFloatList(row->Restrain, '|');
  return iPostion >= 0 && iPostion < std::ssize(restraints) ? restraints[iPostion] : 0;
}

void LC_BattleHelper::CountHp(const Square& kDefenseSquare, const Protocol::ST_Unit_PB* kUnit, double& dHp,
                              double& dEffectHp, bool bDefense) {
  uint64_t count = 0;
  // Unlike ColumnSum, this also counts units that the table lacks.
  for (const auto& [level, unit] : kDefenseSquare) count += unit ? unit->unitnum : 0;
  const Row* row = RowOf(kUnit);
  if (!row || count == 0) return;
  // The square's total count scales the strength of each unit. With 100 hit points, 400 troops and
  // an exponent of 0.5, a unit has 100 / 400 * 20 = 5, and a stack of 100 of them has 500.
  dEffectHp = CountAdditionalAttr(row->Hp, GetHpBuff(row->Type, bDefense)) / static_cast<double>(count) *
              CountPower(count, _HP_NUM_PARM);
  dHp = dEffectHp * static_cast<double>(kUnit->unitnum);
}

std::shared_ptr<Asset> LC_BattleHelper::ReduceSquareUnits(const Square& kDefenseSquare, double dTotalDamage,
                                                          bool bDefense) {
  const auto losses = std::make_shared<Asset>();
  for (const auto& [level, unit] : kDefenseSquare) {
    double ofStack = 0, ofOne = 0;
    // Always measured on the full square, so losses of earlier stacks don't change the hit points
    // of later ones. The zeros set above mark a unit that CountHp could not handle.
    CountHp(kDefenseSquare, unit.get(), ofStack, ofOne, bDefense);
    if (ofStack == 0 || ofOne == 0) continue;
    // The copy starts as the loss of the whole stack, which is right when the damage covers it,
    // and is lowered below if not.
    const auto loss = losses->units.emplace_back(std::make_shared<Protocol::ST_Unit_PB>(*unit));
    if (dTotalDamage >= ofStack) {
      dTotalDamage -= ofStack;
      continue;
    }
    // A unit that is partly hit is lost: 235 damage at 10 each costs 24.
    const float lost = std::ceil(static_cast<float>(dTotalDamage / ofOne));
    // Damage is negative when the defence exceeds 1, and that must end as no loss, since a
    // negative float can't be cast to an unsigned count. The negated comparison lets NaN in here
    // as well, where it also becomes 0.
    if (!(lost >= static_cast<float>(unit->unitnum)))
      loss->unitnum = lost > 0 ? static_cast<uint64_t>(lost) : 0;
    // The damage is spent, so the stacks behind get no entry.
    break;
  }
  return losses;
}

std::shared_ptr<Asset> LC_BattleHelper::CountDamage(const Square& kAttackSquare, const Square& kDefenseSquare,
                                                    int32_t iUnitType, int32_t iPostion, bool bDefense) {
  // An attack of 1000 against a defence of 0.4 with a restraint of 0.25 does 1000 * 0.6 * 1.25 =
  // 750.
  const double damage = CountAttack(kAttackSquare, bDefense, iUnitType) *
                        (1 - CountDefense(kDefenseSquare, bDefense, iUnitType)) *
                        (GetRestrainPara(kAttackSquare, iPostion) + 1);
  return ReduceSquareUnits(kDefenseSquare, damage, bDefense);
}

std::vector<int32_t> LC_BattleHelper::GetAttackOrder(const Square& kSquareUnitInfo) {
  const Row* row = FirstRowOf(kSquareUnitInfo);
  if (!row || row->AttackOrder.empty()) return {};
  return UT_Helper::ParseIntList(row->AttackOrder, '|');
}

int32_t LC_BattleHelper::GetUnitType(const Square& kSquareUnitInfo) {
  const Row* row = FirstRowOf(kSquareUnitInfo);
  return row ? row->Type : 0;
}
