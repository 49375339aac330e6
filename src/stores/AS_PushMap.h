#pragma once

#include "stores/AS_Base.h"

// How far the player is on the map of stages.
class AS_PushMap : public AS_Base {};
