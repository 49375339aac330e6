#pragma once

#include "stores/AS_Base.h"

// What goes on around the city.
class AS_MainCityEvent : public AS_Base {};
