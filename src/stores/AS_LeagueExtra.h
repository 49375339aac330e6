#pragma once

#include "stores/AS_Base.h"

// Rallies, requests for help and gifts of the alliance.
class AS_LeagueExtra : public AS_Base {};
