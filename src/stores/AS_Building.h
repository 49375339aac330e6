#pragma once

#include "stores/AS_Base.h"

// The buildings of the player's city.
class AS_Building : public AS_Base {};
