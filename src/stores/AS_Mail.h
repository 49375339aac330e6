#pragma once

#include "stores/AS_Base.h"

// The player's mail, and the battle reports that belong to it.
class AS_Mail : public AS_Base {};
