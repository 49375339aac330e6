#pragma once

#include "stores/AS_Base.h"

// Resources sent between players.
class AS_Market : public AS_Base {};
