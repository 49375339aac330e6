#pragma once

#include "stores/AS_Base.h"

// The player's part in the war for the central miracle.
class AS_MiracleWar : public AS_Base {};
