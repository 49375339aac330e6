#pragma once

#include <string_view>

#include "protocol/Types.h"

namespace Protocol {

// How one type of the protocol is made, written and read when only its key is known.
struct TypeEntry {
  std::string_view name;
  // For a message:
  std::shared_ptr<void> (*make)(engine::WireInput& input) = nullptr;
  void (*read)(void* message, std::string_view bytes, engine::WireInput& input) = nullptr;
  char* (*write)(const void* message, char* end, engine::WireOutput& output) = nullptr;
  // For an enumeration:
  bool (*isMember)(int32_t value) = nullptr;
};

template <class M>
constexpr TypeEntry MessageType(std::string_view name) {
  return {name, [](engine::WireInput& input) -> std::shared_ptr<void> { return input.memory.Make<M>(); },
          [](void* message, std::string_view bytes, engine::WireInput& input) {
            static_cast<M*>(message)->Read(bytes, input);
          },
          [](const void* message, char* end, engine::WireOutput& output) {
            return static_cast<const M*>(message)->Write(end, output);
          }};
}

template <class E>
constexpr TypeEntry EnumerationType(std::string_view name) {
  return {.name = name, .isMember = [](int32_t value) { return IsMember(static_cast<E>(value)); }};
}

// In the order of the serializer keys; generated.
extern const TypeEntry* const typeTable[];
extern const int typeCount;

}  // namespace Protocol
