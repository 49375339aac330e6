#pragma once

#include "stores/AS_Base.h"

// The wounded troops.
class AS_InjuredUnit : public AS_Base {};
