#pragma once

#include <string_view>

#include "protocol/Types.h"

namespace Protocol {

// How one type of the protocol is written and read when only its key is known.
struct TypeEntry {
  std::string_view name;
  // For a message:
  void (*write)(const void* message, engine::WireWriter& out) = nullptr;
  std::shared_ptr<void> (*read)(std::shared_ptr<void> message, engine::WireReader& in) = nullptr;
  // For an enumeration:
  bool (*isMember)(int32_t value) = nullptr;
};

template <class M>
constexpr TypeEntry MessageType(std::string_view name) {
  return {.name = name,
          .write = [](const void* message,
                      engine::WireWriter& out) { static_cast<const M*>(message)->Write(out); },
          .read =
              [](std::shared_ptr<void> message, engine::WireReader& in) {
                if (!message) message = std::make_shared<M>();
                static_cast<M*>(message.get())->Read(in);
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
