#pragma once

#include "stores/AS_Base.h"

// The equipment of the commander and of the factory.
class AS_Equipment : public AS_Base {};
