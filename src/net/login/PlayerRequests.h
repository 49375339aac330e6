#pragma once

#include "net/NW_Param.h"

// The fields of "getdata", with which the game server is asked for all that it knows of the player: who asks,
// and on which device.
NW_Params PlayerDataFields(NW_Param::Field user, uint32_t language);
