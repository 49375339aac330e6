#pragma once

#include "stores/AS_Base.h"

// The pools that cards can be drawn from.
class AS_CardPool : public AS_Base {};
