#pragma once

#include "stores/AS_Base.h"

// What the server keeps about the player's chats.
class AS_Chat : public AS_Base {};
