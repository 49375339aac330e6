#pragma once

#include "stores/AS_Base.h"

// Which marches are the player's.
class AS_GlobalAction : public AS_Base {};
