#pragma once

#include <string_view>

#include "protocol/Types.h"

namespace Protocol {

// How one type of the protocol is written and read when only its key is known.
struct TypeEntry {
  std::string_view name;
  // For a message:
  char* (*write)(const void* message, char* end, engine::WireOutput& output) = nullptr;
  std::shared_ptr<void> (*read)(std::shared_ptr<void> message, std::string_view bytes) = nullptr;
  // For an enumeration:
  bool (*isMember)(int32_t value) = nullptr;
};

template <class M>
constexpr TypeEntry MessageType(std::string_view name) {
  return {
      .name = name,
      .write = [](const void* message, char* end,
                  engine::WireOutput& output) { return static_cast<const M*>(message)->Write(end, output); },
      .read =
          [](std::shared_ptr<void> message, std::string_view bytes) {
            if (!message) message = std::make_shared<M>();
            engine::WireInput input(bytes);
            static_cast<M*>(message.get())->Read(bytes, input);
            return message;
          }};
}

template <class E>
constexpr TypeEntry EnumerationType(std::string_view name) {
  return {.name = name, .isMember = [](int32_t value) { return IsMember(static_cast<E>(value)); }};
}

// In the order of the serializer keys; generated.
extern const TypeEntry typeTable[];
extern const int typeCount;

}  // namespace Protocol
