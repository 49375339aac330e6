#pragma once

#include "stores/AS_Base.h"

// What has been researched.
class AS_Research : public AS_Base {};
