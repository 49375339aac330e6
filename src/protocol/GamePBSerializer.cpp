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

}  // namespace

std::string GamePBSerializer::Encode(const Value& value) {
  engine::WireWriter out;
  Serialize(value.Key(), value, out);
  return std::string(out.Bytes());
}

int GamePBSerializer::GetKeyImpl(std::string_view typeName) {
  for (int key = 0; key < typeCount; ++key) {
    if (typeTable[key].name == typeName) return key;
  }
  return -1;
}

std::string_view GamePBSerializer::TypeName(int key) {
  return IsKey(key) ? typeTable[key].name : std::string_view();
}

void GamePBSerializer::Serialize(int key, const Value& value, engine::WireWriter& out) {
  if (!IsKey(key)) return;
  const TypeEntry& type = typeTable[key];
  if (type.isMember) {
    if (!value.number_) Refuse(type, value.message_ ? "given a message" : "given no value");
    if (!type.isMember(*value.number_)) Refuse(type, "given an undefined value");
    out.WriteAlways(1, *value.number_);
  } else {
    if (!value.message_) Refuse(type, "given no message");
    if (value.key_ != key) Refuse(type, "given a message of another type");
    type.write(value.message_.get(), out);
  }
}

GamePBSerializer::Value GamePBSerializer::Deserialize(int key, const Value& value, engine::WireReader& in) {
  if (!IsKey(key)) return {};
  const TypeEntry& type = typeTable[key];
  Value result;
  result.key_ = key;
  if (type.isMember) {
    int32_t number;
    in.Read(number);
    if (!type.isMember(number)) Refuse(type, "holds an undefined value");
    result.number_ = number;
  } else {
    if (value.message_ && value.key_ != key) Refuse(type, "asked to fill a message of another type");
    result.message_ = type.read(value.message_, in);
  }
  return result;
}
