#pragma once

#include "stores/AS_Base.h"

// The player's attribute values.
class AS_Attribute : public AS_Base {};
