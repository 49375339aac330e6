// The first two bytes choose the type of message, the others are to be it.

#include <cstddef>
#include <cstdint>

#include "protocol/DecodeAny.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size < 2) return 0;
  DecodeAny((data[0] | data[1] << 8) % KeyCount(), {reinterpret_cast<const char*>(data) + 2, size - 2});
  return 0;
}
