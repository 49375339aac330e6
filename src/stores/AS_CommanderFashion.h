#pragma once

#include "stores/AS_Base.h"

// The heads of the commander that are unlocked.
class AS_CommanderFashion : public AS_Base {};
