#pragma once

#include "stores/AS_Base.h"

// Talents, and points for more.
class AS_Talent : public AS_Base {};
