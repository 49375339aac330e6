#pragma once

#include "stores/AS_Base.h"

// The player's basic data as the server sends it.
class AS_CharBasic : public AS_Base {};
