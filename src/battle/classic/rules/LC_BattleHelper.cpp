/*
 * Does the bookkeeping of troops: it counts, copies, filters, merges and subtracts assets, sorts
 * them into squares, and finds which troops an area hits. Most merging goes through an ordered map
 * from unit id to count, which Refill turns back into a list with one entry per id. Functions that
 * return an asset build new units, while DeleteUnits, CombineUnitAsset and DeleteUnitAsset change
 * their first argument in place. Targets come from the running battle scene, and LC_DBManager
 * supplies the unit table.
 */
#include "battle/classic/rules/LC_BattleHelper.h"

#include "battle/classic/groups/LC_BattleGroup.h"
#include "battle/classic/scenes/LC_RTSBattleManager.h"
#include "battle/classic/units/LC_BattleUnitBase.h"
#include "config/LC_DBManager.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Log.h"
#include "protocol/Common.h"
#include "protocol/Groups.h"
#include "protocol/Unit.h"

using engine::Vector3;
using Asset = LC_BattleHelper::Asset;
using Counts = engine::OrderedMap<uint32_t, uint64_t>;

namespace {

std::shared_ptr<Protocol::ST_Unit_PB> NewUnit(uint32_t id, uint64_t count) {
  const auto unit = std::make_shared<Protocol::ST_Unit_PB>();
  unit->unitid = id;
  unit->unitnum = count;
  return unit;
}

const CF_UnitConfig::DataEntry* RowOf(uint32_t id) {
  return LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(static_cast<int32_t>(id));
}

// Set overwrites, so an id listed with 10 and then 3 ends as 3, where GenUnitInfoByAsset gives 13.
Counts LastCounts(const Asset& asset) {
  Counts counts;
  for (const auto& unit : asset.units) counts.Set(unit->unitid, unit->unitnum);
  return counts;
}

// The counts must be taken before this call, because the asset's old units are dropped first.
void Refill(Asset& asset, const Counts& counts) {
  asset.units.clear();
  for (const auto& [id, count] : counts) asset.units.push_back(NewUnit(id, count));
}

}  // namespace

uint64_t LC_BattleHelper::CountUnitNum(const Asset& kUnit) {
  uint64_t sum = 0;
  for (const auto& unit : kUnit.units) sum += unit->unitnum;
  return sum;
}

Counts LC_BattleHelper::GenUnitInfoByAsset(const Asset& kUnit) {
  Counts counts;
  for (const auto& unit : kUnit.units) counts[unit->unitid] += unit->unitnum;
  return counts;
}

// Table positions and levels start at 1, the keys at 0: position 2, level 3 lands in squares[1]
// under key 2. Repeated ids are summed beforehand, else the later entry would replace the earlier
// one.
engine::OrderedMap<int32_t, LC_BattleHelper::Square> LC_BattleHelper::GenBattleUnitsInfo(const Asset& kUnit) {
  engine::OrderedMap<int32_t, Square> squares;
  for (const auto& [id, count] : GenUnitInfoByAsset(kUnit))
    if (const auto* row = RowOf(id))
      squares[row->UnitPosType - 1].Set(row->UnitLevel - 1, NewUnit(id, count));
  return squares;
}

// An asset without entries also counts as used up.
bool LC_BattleHelper::CheckUnitAsset(const Asset& kUnit) {
  return std::ranges::all_of(kUnit.units, [](const auto& unit) { return unit->unitnum == 0; });
}

bool LC_BattleHelper::CheckSquareHaveUnits(const Square& kSquare) {
  for (const auto& [level, unit] : kSquare)
    if (unit && unit->unitnum != 0) return true;
  return false;
}

std::shared_ptr<Asset> LC_BattleHelper::CopyUnitAsset(const Asset& kUnit) {
  const auto copy = std::make_shared<Asset>();
  for (const auto& unit : kUnit.units) copy->units.push_back(NewUnit(unit->unitid, unit->unitnum));
  return copy;
}

std::shared_ptr<Asset> LC_BattleHelper::CreateUnitAsset(const Asset& kUnit, bool bNormal) {
  const auto chosen = CopyUnitAsset(kUnit);
  // The predicate names what goes, not what stays. Unknown ids and empty stacks go in both modes,
  // and the row must be tested before its type is read.
  std::erase_if(chosen->units, [&](const auto& unit) {
    const auto* row = RowOf(unit->unitid);
    if (!row || unit->unitnum == 0) return true;
    const bool isMonster = row->Type == static_cast<int32_t>(Protocol::UnitType::UT_WILD_MONSTER);
    return bNormal ? !Protocol::IsTroop(row->Type) && !isMonster : !Protocol::IsTrap(row->Type);
  });
  return chosen;
}

// Works on the shared unit objects, so other holders of them see the loss too. The counts are
// unsigned, hence the minimum: 10 less 15 leaves 0. An emptied unit keeps its entry.
void LC_BattleHelper::DeleteUnits(Square& kSquareUnitInfo, const Asset& kUnit) {
  for (const auto& loss : kUnit.units)
    for (const auto& [level, unit] : kSquareUnitInfo)
      if (unit && unit->unitid == loss->unitid) unit->unitnum -= std::min(unit->unitnum, loss->unitnum);
}

// Repeats in kSrc all add up: 10 in kDes and twice 5 in kSrc give 20.
void LC_BattleHelper::CombineUnitAsset(Asset& kDes, const Asset& kSrc) {
  Counts counts = LastCounts(kDes);
  for (const auto& unit : kSrc.units) counts[unit->unitid] += unit->unitnum;
  Refill(kDes, counts);
}

void LC_BattleHelper::DeleteUnitAsset(Asset& kDes, const Asset& kSrc) {
  Counts counts = LastCounts(kDes);
  // Ids that kDes lacks are ignored, and a loss is capped at what is there so that the unsigned
  // count can't wrap.
  for (const auto& [id, loss] : LastCounts(kSrc))
    if (uint64_t* count = counts.Find(id)) *count -= std::min(*count, loss);
  Refill(kDes, counts);
  std::erase_if(kDes.units, [](const auto& unit) { return unit->unitnum == 0; });
}

std::shared_ptr<Asset> LC_BattleHelper::LockTargetInShape(const Asset& kUnit, const Vector3& kHitPosition,
                                                          const engine::Quaternion& kRotation, int32_t iShape,
                                                          int32_t iRange, Units& kLockUnit) {
  // The scene's queries take the side of the asker and return its enemies, so false yields the
  // defenders.
  constexpr bool askerDefends = false;
  const engine::Ref<LC_RTSBattleManager> battle = LC_RTSBattleManager::Instance();
  // Here the result is the given asset itself, copied, rather than a count of the models found.
  if (iShape == SHAPE_ALL) {
    battle->GetAllUnit(askerDefends, kLockUnit);
    return CopyUnitAsset(kUnit);
  }
  // Integer division and remainder unpack the range: 12008 is a width of 12 and a height of 8.
  if (iShape == SHAPE_RECT)
    battle->GetUnitInRect(kHitPosition, kRotation, static_cast<float>(iRange / 1000),
                          static_cast<float>(iRange % 1000), askerDefends, kLockUnit);
  if (iShape == SHAPE_CIRCLE)
    battle->GetUnitInCircle(kHitPosition, static_cast<float>(iRange), askerDefends, kLockUnit);

  // Each model stands for its group's PerUnitNum: three models at 50 make 150 troops. Models that
  // were in kLockUnit before the call are counted as well.
  Counts counts;
  for (const auto& model : kLockUnit)
    counts[static_cast<uint32_t>(model->UnitID)] += static_cast<uint64_t>(model->Group()->PerUnitNum());
  const auto struck = std::make_shared<Asset>();
  Refill(*struck, counts);
  return struck;
}

// The mean of the positions with the height set to 0. An empty list gives the origin and avoids a
// division by zero.
Vector3 LC_BattleHelper::GetCentralGeoCoordinate(const Units& geoCoordinates) {
  if (geoCoordinates.empty()) return {};
  Vector3 sum;
  for (const auto& model : geoCoordinates) sum += model->GetTransform().Position();
  return Vector3(sum.x, 0, sum.z) / static_cast<float>(geoCoordinates.size());
}

int32_t LC_BattleHelper::CalRTSBattleStarNum(const Asset* kAttackUnit, const Asset* kDefenseUnit) {
  if (kAttackUnit && kDefenseUnit && CountUnitNum(*kAttackUnit) != 0 && CountUnitNum(*kDefenseUnit) == 0)
    engine::Log::Error("AttackUnit: Current UnitNumber > Origin UnitNumber");
  return 0;
}

void LC_BattleHelper::DelayFunc(engine::Callback<void()> action, float delayTime) {
  const engine::Ref<ClassicBattleScene> battle = ClassicBattleScene::Shown();
  if (!battle) return;
  engine::Transform& root = battle->GetTransform();
  // Moving the root to where it already stands serves purely as a timer.
  // ClassicBattleScene::_rewind kills all tweens, this one included.
  engine::Tweens::Move(&root, root.Position(), delayTime).OnCompleted(std::move(action));
}
