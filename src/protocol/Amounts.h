#pragma once

#include <string_view>

#include "protocol/Common.h"
#include "protocol/World.h"

// Amounts of the messages in the form in which the client shows them.
namespace Protocol {

using Quadruples = std::vector<std::shared_ptr<ST_Vector4Int_PB>>;

// One for each currency that isn't 0: currencies 1 to 6, then 100.
Quadruples ToQuadruples(const ST_CashAsset_PB& amounts);
// What the market's deliveries bring, delivery by delivery: currencies 1 to 5.
Quadruples WaitingRewards(const ST_MarketAsset_PB& market);

// The most that a city's wall endures: "Durable" in the wall's functions, raised by so many ten-thousandths.
int64_t MaxDurability(std::string_view functions, int64_t raise);

}  // namespace Protocol
