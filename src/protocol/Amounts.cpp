/*
 * Turns the currency amounts of messages into quadruples: X says that it is cash, Y which
 * currency, W how many. Both conversions share AddResources for currencies 1 to 5, and zeros are
 * dropped in Add, so a list can come out empty.
 */
#include "protocol/Amounts.h"

#include <algorithm>
#include <limits>

namespace Protocol {

namespace {

void Add(Quadruples& list, CashType type, uint64_t amount) {
  if (amount == 0) return;
  // W is a signed 32-bit number: 3,000,000,000 is capped at 2,147,483,647 instead of turning
  // negative.
  const auto count = static_cast<int32_t>(std::min<uint64_t>(amount, std::numeric_limits<int32_t>::max()));
  list.push_back(std::make_shared<ST_Vector4Int_PB>(ST_Vector4Int_PB{
      .X = static_cast<int32_t>(VectorType::VT_CASH), .Y = static_cast<int32_t>(type), .Z = 0, .W = count}));
}

void AddResources(Quadruples& list, const ST_CashAsset_PB& amounts) {
  Add(list, CashType::CASH_TYPE_1, amounts.cash1);
  Add(list, CashType::CASH_TYPE_2, amounts.cash2);
  Add(list, CashType::CASH_TYPE_3, amounts.cash3);
  Add(list, CashType::CASH_TYPE_4, amounts.cash4);
  Add(list, CashType::CASH_TYPE_5, amounts.cash5);
}

}  // namespace

Quadruples ToQuadruples(const ST_CashAsset_PB& amounts) {
  Quadruples list;
  AddResources(list, amounts);
  Add(list, CashType::CASH_TYPE_6, amounts.cash6);
  Add(list, CashType::CASH_TYPE_100, amounts.cash100);
  return list;
}

// Nothing is summed: two deliveries of 5 of currency 1 give two entries of 5.
Quadruples RewardsOf(const std::vector<std::shared_ptr<ST_Market_PB>>& deliveries) {
  Quadruples list;
  for (const auto& delivery : deliveries) {
    if (delivery->resource) AddResources(list, *delivery->resource);
  }
  return list;
}

}  // namespace Protocol
