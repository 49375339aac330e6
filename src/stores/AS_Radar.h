#pragma once

#include "stores/AS_Base.h"

// Warnings of marches that come at the player.
class AS_Radar : public AS_Base {};
