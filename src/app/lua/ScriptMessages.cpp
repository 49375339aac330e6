/*
 * Gives scripts three functions, load, decode and encode, for protobuf messages whose types are
 * known only at run time. load builds a Schema from a serialized descriptor set and has to come
 * first; the other two create a message from it by type name. decode parses bytes and turns the
 * message into a table through ToValue and Read, while encode goes the opposite way through Fill
 * and Write. What doesn't fit is thrown as a ValueError.
 */
#include "app/lua/ScriptMessages.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>

#include <algorithm>

#include "engine/core/Convert.h"

namespace pb = google::protobuf;
using engine::FromValue;
using engine::Value;
using engine::ValueError;
using Field = pb::FieldDescriptor;

namespace {

// As our build writes them. The library trusts that all else, such as the entry of a map, comes from its
// compiler.
bool IsPlain(const pb::DescriptorProto& message) {
  // Protobuf describes a map field by a nested type with an option set, so such a message is
  // refused on both counts.
  return !message.has_options() && message.nested_type().empty() && message.oneof_decl().empty() &&
         message.extension().empty() && message.extension_range().empty();
}

class Schema {
 public:
  explicit Schema(const std::string& bytes) {
    pb::FileDescriptorSet files;
    if (bytes.empty() || !files.ParseFromString(bytes)) throw ValueError("this is no schema of messages");
    // BuildFile needs the files that a file imports to be in the pool already, so the set must
    // list them first. Throwing here ends the constructor, so no half-built schema is left.
    for (const pb::FileDescriptorProto& file : files.file())
      if (!std::ranges::all_of(file.message_type(), IsPlain) || !pool_.BuildFile(file))
        throw ValueError("the schema is damaged: " + file.name());
  }

  // The type is the full name, with its package. The factory keeps the prototype; the caller owns
  // the new message, which must not outlive this Schema.
  std::unique_ptr<pb::Message> New(const std::string& type) {
    const pb::Descriptor* descriptor = pool_.FindMessageTypeByName(type);
    if (!descriptor) throw ValueError("there is no message type " + type);
    return std::unique_ptr<pb::Message>(factory_.GetPrototype(descriptor)->New());
  }

 private:
  // The order matters: members are destroyed in reverse, so the factory and its prototypes go
  // before the descriptors they refer to.
  pb::DescriptorPool pool_;
  pb::DynamicMessageFactory factory_;
};

// ---------------------------------------------------------------- from a message

Value ToValue(const pb::Message& message);

// An item of a list, or the field itself when the index is below 0.
Value Read(const pb::Message& from, const Field* field, int index) {
  const pb::Reflection& part = *from.GetReflection();
  // Takes both getters of a type and calls the one that fits: an index of -1 reads the field, 0
  // the first item.
  const auto read = [&](auto single, auto repeated) {
    return index < 0 ? (part.*single)(from, field) : (part.*repeated)(from, field, index);
  };
  using R = pb::Reflection;
  switch (field->cpp_type()) {
    case Field::CPPTYPE_INT32:
      return read(&R::GetInt32, &R::GetRepeatedInt32);
    case Field::CPPTYPE_UINT32:
      return read(&R::GetUInt32, &R::GetRepeatedUInt32);
    case Field::CPPTYPE_INT64:
      return static_cast<int64_t>(read(&R::GetInt64, &R::GetRepeatedInt64));
    case Field::CPPTYPE_UINT64:
      return static_cast<uint64_t>(read(&R::GetUInt64, &R::GetRepeatedUInt64));
    case Field::CPPTYPE_FLOAT:
      return read(&R::GetFloat, &R::GetRepeatedFloat);
    case Field::CPPTYPE_DOUBLE:
      return read(&R::GetDouble, &R::GetRepeatedDouble);
    case Field::CPPTYPE_BOOL:
      return read(&R::GetBool, &R::GetRepeatedBool);
    case Field::CPPTYPE_ENUM:
      return read(&R::GetEnumValue, &R::GetRepeatedEnumValue);
    case Field::CPPTYPE_STRING:
      return read(&R::GetString, &R::GetRepeatedString);
    case Field::CPPTYPE_MESSAGE:
      return ToValue(index < 0 ? part.GetMessage(from, field) : part.GetRepeatedMessage(from, field, index));
  }
  return {};
}

// An unset plain field appears with its default and an empty list as an empty list, but an unset
// message is left out. That also ends the recursion for a type that contains itself.
Value ToValue(const pb::Message& message) {
  const pb::Reflection& parts = *message.GetReflection();
  Value::Map fields;
  for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
    const Field* field = message.GetDescriptor()->field(i);
    if (field->is_repeated()) {
      Value::List items;
      for (int item = 0; item < parts.FieldSize(message, field); ++item)
        items.push_back(Read(message, field, item));
      fields[field->name()] = Value(std::move(items));
    } else if (field->cpp_type() != Field::CPPTYPE_MESSAGE || parts.HasField(message, field)) {
      fields[field->name()] = Read(message, field, -1);
    }
  }
  return Value(std::move(fields));
}

// ---------------------------------------------------------------- from a table

int64_t LongOf(const Value& value) {
  if (value.IsText()) return engine::detail::LongFromText(value.Text());
  return value.Integer();
}
uint64_t UnsignedOf(const Value& value) {
  if (value.IsText()) return static_cast<uint64_t>(engine::detail::LongFromText(value.Text()));
  return value.Unsigned();
}

// With or without a sign: bit operations of scripts give signed results.
int64_t IntOf(const Value& value) {
  const int64_t number = LongOf(value);
  // Accepts the ranges of int32 and uint32 together; the cast in Write then keeps the 32 bits. So
  // 4294967295 becomes -1 in an int32 field, -1 becomes 4294967295 in a uint32 field, and
  // 4294967296 throws.
  if (number < INT32_MIN || number > UINT32_MAX) throw ValueError("the number is too large");
  return number;
}

// Text is looked up as a member's name, so "3" fails where the number 3 is taken. Numbers aren't
// compared with the members here.
int EnumOf(const Value& value, const Field* field) {
  if (!value.IsText()) return static_cast<int>(value.Integer());
  if (const auto* member = field->enum_type()->FindValueByName(value.Text())) return member->number();
  throw ValueError(field->enum_type()->name() + " has no member " + value.Text());
}

void Fill(pb::Message& message, const Value& table);

// Adds an item to a list, or sets the field itself.
void Write(pb::Message& to, const Field* field, const Value& value) {
  const pb::Reflection& part = *to.GetReflection();
  const auto write = [&](auto set, auto add, auto content) {
    (part.*(field->is_repeated() ? add : set))(&to, field, content);
  };
  using R = pb::Reflection;
  switch (field->cpp_type()) {
    case Field::CPPTYPE_INT32:
      return write(&R::SetInt32, &R::AddInt32, static_cast<int32_t>(IntOf(value)));
    case Field::CPPTYPE_UINT32:
      return write(&R::SetUInt32, &R::AddUInt32, static_cast<uint32_t>(IntOf(value)));
    case Field::CPPTYPE_INT64:
      return write(&R::SetInt64, &R::AddInt64, LongOf(value));
    case Field::CPPTYPE_UINT64:
      return write(&R::SetUInt64, &R::AddUInt64, UnsignedOf(value));
    case Field::CPPTYPE_FLOAT:
      return write(&R::SetFloat, &R::AddFloat, static_cast<float>(value.Number()));
    case Field::CPPTYPE_DOUBLE:
      return write(&R::SetDouble, &R::AddDouble, value.Number());
    case Field::CPPTYPE_BOOL:
      return write(&R::SetBool, &R::AddBool, value.Flag());
    case Field::CPPTYPE_ENUM:
      return write(&R::SetEnumValue, &R::AddEnumValue, EnumOf(value, field));
    case Field::CPPTYPE_STRING:
      return write(&R::SetString, &R::AddString, FromValue<std::string>(value));
    case Field::CPPTYPE_MESSAGE:
      // MutableMessage marks the field as set, so even an empty table yields a message that is
      // present.
      return Fill(field->is_repeated() ? *part.AddMessage(&to, field) : *part.MutableMessage(&to, field),
                  value);
  }
}

void Fill(pb::Message& message, const Value& table) {
  for (const auto& [key, value] : table.AllPairs()) {
    const std::string& name = key.Text();
    const Field* field = message.GetDescriptor()->FindFieldByName(name);
    if (!field) throw ValueError(message.GetDescriptor()->name() + " has no field " + name);
    // Each level puts its field's name in front: a number too large for X inside reward is
    // reported as "reward: X: the number is too large".
    try {
      if (field->is_repeated())
        for (const Value& item : Value::List(value.Items())) Write(message, field, item);
      else
        Write(message, field, value);
    } catch (const std::exception& error) {
      throw ValueError(name + ": " + error.what());
    }
  }
}

Value Function(engine::NativeFunction::Function function) {
  return std::shared_ptr<engine::ScriptReference>(
      std::make_shared<engine::NativeFunction>(std::move(function)));
}

const Value& At(std::span<const Value> arguments, size_t index) {
  if (index >= arguments.size()) throw ValueError("an argument is missing");
  return arguments[index];
}

}  // namespace

Value ScriptMessages() {
  // The outer pointer is shared by the three functions, the inner one is the current schema. load
  // replaces it as a whole, so earlier types are gone; if the new one throws, the old one stays.
  const auto schema = std::make_shared<std::shared_ptr<Schema>>();
  const auto create = [schema](std::span<const Value> arguments) {
    const std::shared_ptr<Schema> present = *schema;  // another may be loaded while the message is in use
    if (!present) throw ValueError("no schema of messages was loaded");
    // The deleter holds the schema, so pool and factory last until the message is deleted.
    return std::shared_ptr<pb::Message>(present->New(At(arguments, 0).Text()).release(),
                                        [present](pb::Message* message) { delete message; });
  };

  return Value(Value::Map{
      {"load", Function([schema](std::span<const Value> arguments) -> Value::List {
         *schema = std::make_shared<Schema>(At(arguments, 0).Text());
         return {};
       })},
      {"decode", Function([create](std::span<const Value> arguments) -> Value::List {
         const std::shared_ptr<pb::Message> message = create(arguments);
         // The partial forms, here and in encode, accept a message whose required fields are
         // missing.
         if (!message->ParsePartialFromString(At(arguments, 1).Text()))
           throw ValueError("the bytes are no " + message->GetTypeName());
         return {ToValue(*message)};
       })},
      {"encode", Function([create](std::span<const Value> arguments) -> Value::List {
         const std::shared_ptr<pb::Message> message = create(arguments);
         Fill(*message, At(arguments, 1));
         return {Value(message->SerializePartialAsString())};
       })},
  });
}
