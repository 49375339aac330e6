#pragma once

#include "stores/AS_Base.h"

// Counters of what the player has done.
class AS_Statics : public AS_Base {};
