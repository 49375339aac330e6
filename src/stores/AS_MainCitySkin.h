#pragma once

#include "stores/AS_Base.h"

// The looks of the city that the player owns.
class AS_MainCitySkin : public AS_Base {};
