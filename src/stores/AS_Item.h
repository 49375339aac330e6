#pragma once

#include "stores/AS_Base.h"

// The player's backpack.
class AS_Item : public AS_Base {};
