#pragma once

#include "stores/AS_Base.h"

// The chapter of first missions that the player is in.
class AS_BeginnerMission : public AS_Base {};
