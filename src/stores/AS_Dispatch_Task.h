#pragma once

#include "stores/AS_Base.h"

// The tasks that heroes are sent on.
class AS_Dispatch_Task : public AS_Base {};
