#pragma once

#include "stores/AS_Base.h"

// Experience and levels.
class AS_CharExp : public AS_Base {};
