#pragma once

#include "stores/AS_Base.h"

// The formations that the player has saved.
class AS_TeamConfig : public AS_Base {};
