#pragma once

#include "stores/AS_Base.h"

// Purchase rewards, monthly cards, daily offers and funds.
class AS_Walfare : public AS_Base {};
