/*
 * Converts messages and enumerations to and from bytes when only their key is known. The key picks
 * an entry of typeTable; its isMember is set for enumerations alone and so decides which branch
 * runs. Values that don't suit the key are refused with an exception, while a number that is no
 * key gives an empty result.
 */
#include "protocol/GamePBSerializer.h"

#include "protocol/TypeTable.h"

using Protocol::typeCount;
using Protocol::TypeEntry;
using Protocol::typeTable;

namespace {

bool IsKey(int key) {
  return key >= 0 && key < typeCount;
}

[[noreturn]] void Refuse(const TypeEntry& type, const char* why) {
  throw engine::WireError(std::string(type.name) + ": " + why);
}

// An enumeration on its own is field 1.
int32_t NumberIn(std::string_view bytes, engine::WireInput& input) {
  // Stays 0 when field 1 is absent, so empty bytes are accepted only if 0 is a member of the
  // enumeration.
  int32_t number = 0;
  engine::UnknownFields others;
  for (engine::WireReader in(bytes, input); in.Next();) {
    if (in.Number() == 1)
      in.Read(number);
    else
      in.Keep(others);
  }
  return number;
}

}  // namespace

int GamePBSerializer::GetKeyImpl(std::string_view typeName) {
  for (int key = 0; key < typeCount; ++key) {
    if (typeTable[key]->name == typeName) return key;
  }
  return -1;
}

std::string_view GamePBSerializer::TypeName(int key) {
  return IsKey(key) ? typeTable[key]->name : std::string_view();
}

std::string GamePBSerializer::Serialize(int key, const Value& value) {
  if (!IsKey(key)) return {};
  engine::WireOutput output;
  const TypeEntry& type = *typeTable[key];
  if (type.isMember) {
    if (!value.number_) Refuse(type, value.message_ ? "given a message" : "given no value");
    if (!type.isMember(*value.number_)) Refuse(type, "given an undefined value");
    engine::WireWriter out(output.End(), output);
    out.WriteAlways(1, *value.number_);
    return std::string(output.Written(out.Place()));
  }
  if (!value.message_) Refuse(type, "given no message");
  // The entry's write casts the untyped pointer to its own message type without a check, so
  // another type has to be stopped here.
  if (value.key_ != key) Refuse(type, "given a message of another type");
  return std::string(output.Written(type.write(value.message_.get(), output.End(), output)));
}

GamePBSerializer::Value GamePBSerializer::Deserialize(int key, const Value& value, std::string_view bytes) {
  if (!IsKey(key)) return {};
  const TypeEntry& type = *typeTable[key];
  engine::WireInput input(bytes);
  Value result;
  result.key_ = key;
  if (type.isMember) {
    if (value.message_) Refuse(type, "given a message");
    result.number_ = NumberIn(bytes, input);
    if (!type.isMember(*result.number_)) Refuse(type, "holds an undefined value");
  } else {
    if (value.message_ && value.key_ != key) Refuse(type, "asked to fill a message of another type");
    // A message passed in is filled in place and shared with the result, so the caller sees the
    // change too.
    result.message_ = value.message_ ? value.message_ : type.make(input);
    type.read(result.message_.get(), bytes, input);
  }
  return result;
}
