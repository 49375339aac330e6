#pragma once

#include "net/NW_Param.h"

// The fields of "getdata", with which the game server is asked for all that it knows of the player: who asks,
// and on which device.
NW_Params PlayerDataFields(std::shared_ptr<NW_Param_Base> user, uint32_t language);
