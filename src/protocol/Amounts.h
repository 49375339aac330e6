#pragma once

#include "protocol/Common.h"
#include "protocol/World.h"

// Amounts of the messages in the form in which the client shows them.
namespace Protocol {

using Quadruples = std::vector<std::shared_ptr<ST_Vector4Int_PB>>;

// One for each currency that isn't 0: currencies 1 to 6, then 100.
Quadruples ToQuadruples(const ST_CashAsset_PB& amounts);
// What the market's deliveries bring, delivery by delivery: currencies 1 to 5.
Quadruples RewardsOf(const std::vector<std::shared_ptr<ST_Market_PB>>& deliveries);

}  // namespace Protocol
