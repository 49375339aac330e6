#pragma once

#include "stores/AS_Base.h"

// The defence of the city.
class AS_Defense : public AS_Base {};
