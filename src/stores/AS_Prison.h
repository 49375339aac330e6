#pragma once

#include "stores/AS_Base.h"

// The captured heroes.
class AS_Prison : public AS_Base {};
