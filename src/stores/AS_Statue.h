#pragma once

#include "stores/AS_Base.h"

// The player's statues.
class AS_Statue : public AS_Base {};
