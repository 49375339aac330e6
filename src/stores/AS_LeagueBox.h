#pragma once

#include "stores/AS_Base.h"

// The treasure boxes of the alliance.
class AS_LeagueBox : public AS_Base {};
