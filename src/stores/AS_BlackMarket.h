#pragma once

#include "stores/AS_Base.h"

// What the black market offers.
class AS_BlackMarket : public AS_Base {};
