#include "stores/army/AS_Equipment.h"

#include <algorithm>
#include <cmath>

#include "config/LC_DBManager.h"
#include "config/cells/Player.h"
#include "protocol/Item.h"
#include "stores/StoreValue.h"
#include "stores/player/AS_CharExp.h"

using Protocol::ItemMainType;
using Protocol::ItemSubType;
using Protocol::ST_EquipBasic;
using Protocol::ST_MaterialBase;
using Protocol::ST_WearEquip;

namespace {

const CF_Equipment::DataEntry* RowOf(int64_t id) {
  return LC_DBManager::Instance()->m_kCSVEquipment->GetEntryPtr(static_cast<int32_t>(id));
}

// What fits the positions 1 to 8.
constexpr ItemSubType kinds[] = {
    ItemSubType::IST_EQUIP_JACKET,    ItemSubType::IST_EQUIP_TROUSER,   ItemSubType::IST_EQUIP_HEAD,
    ItemSubType::IST_EQUIP_BELT,      ItemSubType::IST_EQUIP_SHOES,     ItemSubType::IST_EQUIP_ACCESSORY,
    ItemSubType::IST_EQUIP_ACCESSORY, ItemSubType::IST_EQUIP_ACCESSORY,
};

// Whether each demand for equipment or materials is met; other costs aren't looked at.
template <class Test>
bool IsMet(const std::vector<cells::EquipmentCost>& costs, Test test) {
  return std::ranges::all_of(costs, [&](const cells::EquipmentCost& cost) {
    if (cost.kind != static_cast<int32_t>(Protocol::VectorType::VT_COMMANDER_ITEM)) return true;
    const auto* row = RowOf(cost.id);
    return row && test(static_cast<ItemMainType>(row->MainType), *row, cost.count);
  });
}

}  // namespace

bool AS_Equipment::CheckPosEquiped(int32_t position) const {
  return std::ranges::find(m_kWearEquipList, static_cast<uint32_t>(position), &ST_WearEquip::wearPos) !=
         m_kWearEquipList.end();
}

bool AS_Equipment::CheckPosHaveEquipCanWear(int32_t position) const {
  if (position < 1 || position > static_cast<int32_t>(std::size(kinds))) return false;
  const auto kind = static_cast<int32_t>(kinds[position - 1]);
  const int32_t playerLevel = Store<AS_CharExp>()->m_iPlayerLevel;
  return std::ranges::any_of(m_kHaveEquipList, [&](const auto& piece) {
    const Row* row = piece->isWear == 1 ? nullptr : RowOf(piece->csvid);
    return row && row->SubType == kind && row->Level <= playerLevel;
  });
}

void AS_Equipment::CheckHaveEquipCanLevelUp() {
  m_bShowEquipLevelUpTips = std::ranges::any_of(m_kHaveEquipList, [this](const auto& piece) {
    const Row* row = RowOf(piece->csvid);
    if (!row || row->Quality > 4 || row->Judgement != 1) return false;
    const Row* next = RowOf(int64_t{piece->csvid} + 1);
    return next && (CanCompose(*next) || CanConvert(*next));
  });
}

bool AS_Equipment::CanCompose(const Row& equipment) const {
  const auto costs = cells::ComposeCost(&equipment);
  return !costs.empty() && IsMet(costs, [this](ItemMainType type, const Row& row, double count) {
    if (type == ItemMainType::IMT_COMMANDER_EQUIP) return EquipmentCount(row.ID) >= count;
    return type != ItemMainType::IMT_COMMANDER_MATERIAL || MaterialCount(row.ID) >= count;
  });
}

bool AS_Equipment::CanConvert(const Row& equipment) const {
  return IsMet(cells::ConvertCost(&equipment), [this](ItemMainType type, const Row& row, double count) {
    return type != ItemMainType::IMT_COMMANDER_MATERIAL || row.Quality != 1 ||
           FirstGradeCount(row.ID) >= count;
  });
}

int32_t AS_Equipment::EquipmentCount(int32_t id) const {
  return static_cast<int32_t>(
      std::ranges::count(m_kHaveEquipList, static_cast<uint32_t>(id), &ST_EquipBasic::csvid));
}

int32_t AS_Equipment::MaterialCount(int32_t id) const {
  const auto found = std::ranges::find(m_kHaveMaterialList, static_cast<uint32_t>(id), &ST_MaterialBase::id);
  return found == m_kHaveMaterialList.end() ? 0 : static_cast<int32_t>((*found)->value);
}

double AS_Equipment::FirstGradeCount(int32_t id) const {
  const int32_t base = id / 10 * 10;
  double sum = 0;
  for (int32_t grade = 1; grade <= 5; ++grade) {
    const int32_t count = MaterialCount(base + grade);
    if (count > 0) sum += grade == 1 ? count : std::trunc(count * cells::MaterialWorth(RowOf(base + grade)));
  }
  return sum;
}

void AS_Equipment::ReUse() {
  m_kUnLockPosList.clear();
  m_kWearEquipList.clear();
  m_kHaveEquipList.clear();
  m_kHaveMaterialList.clear();
  m_bShowEquipLevelUpTips = false;
}

bool AS_Equipment::_takeAnswer(const NW_DataForm& form) {
  const auto stock = TakeValue<Protocol::ST_Asset_FactoryPackage>(form, "as_factorypackage");
  if (stock) {
    m_kHaveEquipList = stock->equipList;
    m_kHaveMaterialList = stock->itemList;
  }
  const auto worn =
      TakeValue<Protocol::ST_Asset_CommanderEquipInfo>(form, "as_commanderequip", m_iCommanderVersion);
  if (worn) {
    m_kUnLockPosList = worn->unLockPos;
    m_kWearEquipList = worn->wearEquipList;
  }
  if (!stock && !worn) return false;
  CheckHaveEquipCanLevelUp();
  return true;
}
