#pragma once

#include "stores/AS_Base.h"

// The player's currencies.
class AS_Resource : public AS_Base {};
