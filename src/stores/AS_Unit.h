#pragma once

#include "stores/AS_Base.h"

// The player's troops.
class AS_Unit : public AS_Base {};
