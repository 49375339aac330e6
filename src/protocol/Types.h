#pragma once

#include "engine/codecs/Wire.h"

namespace Protocol {

// The serializer key of a message or enumeration; -1 for any other type.
template <class T>
inline constexpr int serializerKey = -1;

}  // namespace Protocol
