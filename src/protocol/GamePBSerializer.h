#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "protocol/Types.h"

// Writes and reads every message and enumeration of the protocol. Failures are thrown as engine::WireError.
class GamePBSerializer {
 public:
  // A message, or a number of an enumeration, whose type is known only while the program runs.
  class Value {
   public:
    Value() = default;
    template <class M>
    Value(std::shared_ptr<M> message) : key_(Protocol::serializerKey<M>), message_(std::move(message)) {}
    template <class E>
    requires std::is_enum_v<E>
    Value(E number) : key_(Protocol::serializerKey<E>), number_(static_cast<int32_t>(number)) {}

    int Key() const { return key_; }
    // Null for a message of another type.
    template <class M>
    std::shared_ptr<M> Message() const {
      return key_ == Protocol::serializerKey<M> ? std::static_pointer_cast<M>(message_) : nullptr;
    }
    std::optional<int32_t> Number() const { return number_; }

   private:
    friend class GamePBSerializer;
    int key_ = -1;
    std::shared_ptr<void> message_;
    std::optional<int32_t> number_;
  };

  template <class M>
  static std::string Encode(const M& message) {
    engine::WireOutput output;
    return std::string(output.Written(message.Write(output.End(), output)));
  }
  static std::string Encode(const Value& value) { return Serialize(value.Key(), value); }

  // Never gives an absent message: no bytes give one with all its defaults.
  template <class M>
  static std::shared_ptr<M> Decode(std::string_view bytes) {
    engine::WireInput input(bytes);
    const std::shared_ptr<M> message = input.memory.Make<M>();
    message->Read(bytes, input);
    return message;
  }

  // The key of a type, -1 for one outside the protocol.
  template <class T>
  static constexpr int GetKeyImpl() {
    return Protocol::serializerKey<T>;
  }
  static int GetKeyImpl(std::string_view typeName);
  static std::string_view TypeName(int key);  // empty for no key

  // By key. Nothing is written or read for a number that is no key.
  // A message is filled if there is one in the value, else made; an enumeration is the number of field 1.
  static std::string Serialize(int key, const Value& value);
  static Value Deserialize(int key, const Value& value, std::string_view bytes);
};
