#pragma once

#include "stores/AS_Base.h"

// The score of the day and its boxes.
class AS_Active_Task : public AS_Base {};
