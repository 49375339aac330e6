#pragma once

#include "stores/AS_Base.h"

// The player's heroes.
class AS_Hero : public AS_Base {};
