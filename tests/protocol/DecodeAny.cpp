/*
 * Checks decoding by writing what was read and reading that again. The two writings are compared,
 * not the input, which may hold the same fields in another order.
 */
#include "protocol/DecodeAny.h"

#include <cstdlib>

#include "protocol/GamePBSerializer.h"

int KeyCount() {
  static const int count = [] {
    int key = 0;
    while (!GamePBSerializer::TypeName(key).empty()) ++key;
    return key;
  }();
  return count;
}

void DecodeAny(int key, std::string_view bytes) {
  std::string first;
  try {
    first = GamePBSerializer::Encode(GamePBSerializer::Deserialize(key, {}, bytes));
  } catch (const engine::WireError&) {
    return;
  }
  // Stands outside the try, so a WireError on bytes the serializer wrote itself isn't taken for
  // bad input.
  if (GamePBSerializer::Encode(GamePBSerializer::Deserialize(key, {}, first)) != first) std::abort();
}
