#pragma once

#include "stores/AS_Base.h"

// The present streak of killed wild monsters.
class AS_KillWildMontser : public AS_Base {};
