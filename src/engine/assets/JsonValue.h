#pragma once

#include "engine/codecs/Json.h"
#include "engine/core/Value.h"

namespace engine {

// What a JSON text holds, as a value for authored fields. Throws when it is nested too deeply.
// For source files only, as Json.h is.
Value ValueOf(const Json& json);

}  // namespace engine
