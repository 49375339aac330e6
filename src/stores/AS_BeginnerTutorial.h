#pragma once

#include "stores/AS_Base.h"

// Which first steps the player has been shown.
class AS_BeginnerTutorial : public AS_Base {};
