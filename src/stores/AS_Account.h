#pragma once

#include "stores/AS_Base.h"

// The platform accounts that are bound to the player.
class AS_Account : public AS_Base {};
