#pragma once

#include "city/jobs/LC_LocalAction_Base.h"

// Heroes are away on a task. Nothing shows it in the city.
class LC_LocalAction_DispatchTask : public LC_LocalAction_Base {};
