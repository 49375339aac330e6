#include "protocol/DecodeAny.h"

#include <cstdlib>

#include "protocol/GamePBSerializer.h"

void DecodeAny(int key, std::string_view bytes) {
  std::string first;
  try {
    first = GamePBSerializer::Encode(GamePBSerializer::Deserialize(key, {}, bytes));
  } catch (const engine::WireError&) {
    return;
  }
  if (GamePBSerializer::Encode(GamePBSerializer::Deserialize(key, {}, first)) != first) std::abort();
}
