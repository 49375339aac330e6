#pragma once

#include "stores/AS_Base.h"

// The tasks of the city's growth.
class AS_Task : public AS_Base {};
