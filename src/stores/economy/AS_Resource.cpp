/*
 * Keeps the player's cash and tells listeners when it changes. One table pairs each currency's
 * number with its field, and both the lookup by type and the comparison of old and new amounts go
 * through it. An answer first replaces the amounts, then marks the semaphore and raises the
 * events, and last has the equipment store check what can level up.
 */
#include "stores/economy/AS_Resource.h"

#include <algorithm>

#include "stores/LC_SemaphoreManager.h"
#include "stores/StoreValue.h"
#include "stores/army/AS_Equipment.h"
#include "util/LC_Helper.h"

using Protocol::ST_CashAsset_PB;

namespace {

struct Currency {
  int32_t type;
  uint64_t ST_CashAsset_PB::* amount;
};
// A currency needs an entry here for GetCash to find it and for OnCashChange to be raised for it.
constexpr Currency currencies[] = {{1, &ST_CashAsset_PB::cash1}, {2, &ST_CashAsset_PB::cash2},
                                   {3, &ST_CashAsset_PB::cash3}, {4, &ST_CashAsset_PB::cash4},
                                   {5, &ST_CashAsset_PB::cash5}, {100, &ST_CashAsset_PB::cash100}};

}  // namespace

uint64_t AS_Resource::GetCash(int32_t type) const {
  const auto* currency = std::ranges::find(currencies, type, &Currency::type);
  return currency == std::end(currencies) ? 0 : m_kCash.*currency->amount;
}

bool AS_Resource::CashEnough(const std::vector<std::shared_ptr<Protocol::ST_Vector4Int_PB>>& costs) const {
  return std::ranges::all_of(costs, [this](const auto& cost) {
    // W is widened with its sign before it turns unsigned, so a negative cost becomes a huge
    // number and fails the check.
    return cost->X != static_cast<int32_t>(Protocol::VectorType::VT_CASH) ||
           GetCash(cost->Y) >= static_cast<uint64_t>(int64_t{cost->W});
  });
}

bool AS_Resource::_takeAnswer(const NW_DataForm& form) {
  const auto cash = TakeValue<ST_CashAsset_PB>(form, "as_resource");
  if (!cash) return false;
  // The new amounts are in place before any event is raised, so listeners that call GetCash
  // already see them. The old ones are kept for the comparison below.
  const ST_CashAsset_PB former = std::exchange(m_kCash, *cash);
  LC_Helper::MarkSemaphore(LC_SemaphoreManager::ST_ASSET_RESOURCE_CONTENT);
  OnDataChange.RaiseGuarded();
  for (const auto& [type, amount] : currencies)
    if (former.*amount != (*cash).*amount) OnCashChange.RaiseGuarded(type, former.*amount, (*cash).*amount);
  Store<AS_Equipment>()->CheckHaveEquipCanLevelUp();
  return true;
}
