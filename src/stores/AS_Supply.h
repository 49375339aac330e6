#pragma once

#include "stores/AS_Base.h"

// Free supplies.
class AS_Supply : public AS_Base {};
