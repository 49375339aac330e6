#pragma once

#include "stores/AS_Base.h"

// How many messages of the alliance are unread.
class AS_LeagueVersion : public AS_Base {};
