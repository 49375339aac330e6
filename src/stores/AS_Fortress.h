#pragma once

#include "stores/AS_Base.h"

// The colonies that the player owns or shares.
class AS_Fortress : public AS_Base {};
