/*
 * Makes messages of types known only at run time and fills them with random values through
 * reflection. The constructor loads the schema into a descriptor pool, New looks a type up there
 * and creates an empty message, and FillAtRandom and FillField call each other to descend into
 * nested messages. All chance comes from the caller's generator, so within one build a seed gives
 * the same messages again.
 */
#include "protocol/RandomMessage.h"

#include <google/protobuf/descriptor.pb.h>

#include <fstream>
#include <stdexcept>

#include "support/BuildPaths.h"

namespace pb = google::protobuf;
using Field = pb::FieldDescriptor;

OfficialProtocol::OfficialProtocol() {
  std::ifstream stream(BuildPaths::ScriptSchema(), std::ios::binary);
  pb::FileDescriptorSet set;
  // The order matters: set.file(0) may be asked for only when the count is known to be 1.
  // BuildFile gives null for a file it can't accept, for example one with an import that isn't in
  // the pool.
  if (!set.ParseFromIstream(&stream) || set.file_size() != 1 || !(file_ = pool_.BuildFile(set.file(0))))
    throw std::runtime_error("The schema of the scripts cannot be read");
}

// The type must be a message at the top level of the schema, since the lookup gives null for other
// names and GetPrototype can't take that. The factory owns the type, so a message must not outlive
// this object.
std::unique_ptr<pb::Message> OfficialProtocol::New(const std::string& type) const {
  return std::unique_ptr<pb::Message>(factory_.GetPrototype(file_->FindMessageTypeByName(type))->New());
}

namespace {

// Any number of bits is as likely as any other; never 0 unless asked for.
uint64_t Number(std::mt19937& random, bool zeroToo) {
  const uint64_t all = (static_cast<uint64_t>(random()) << 32) | random();
  // The shift is at most 63, which keeps it defined. A shift of 56, for example, leaves 8 bits, a
  // value up to 255.
  const uint64_t value = all >> random() % 64;
  return zeroToo && random() % 4 == 0 ? 0 : value ? value : 1;
}

// Gives 0 to 39 letters, or 1 to 40 if it must not be empty. Plain letters are valid UTF-8, which
// text fields need.
std::string Bytes(std::mt19937& random, bool emptyToo) {
  std::string text(random() % 40 + (emptyToo ? 0 : 1), '\0');
  for (char& c : text) c = static_cast<char>('a' + random() % 26);
  return text;
}

void FillField(pb::Message& message, const Field& field, std::mt19937& random) {
  const pb::Reflection& access = *message.GetReflection();
  // Repeated and required fields are written even when they are 0, so they may get any value. An
  // optional one must differ from its default.
  const bool any = field.is_repeated() || field.is_required();
  const auto set = [&](auto setOne, auto addOne, auto value) {
    field.is_repeated() ? (access.*addOne)(&message, &field, value)
                        : (access.*setOne)(&message, &field, value);
  };
  using A = pb::Reflection;
  const uint64_t number = Number(random, any);
  switch (field.cpp_type()) {
    case Field::CPPTYPE_INT32: {
      // The cut to 32 bits can turn a number into 0: 2 to the 32 has no low bits. An optional
      // field then gets 1.
      const auto value = static_cast<int32_t>(number);
      return set(&A::SetInt32, &A::AddInt32, value || any ? value : 1);
    }
    case Field::CPPTYPE_UINT32: {
      const auto value = static_cast<uint32_t>(number);
      return set(&A::SetUInt32, &A::AddUInt32, value || any ? value : 1);
    }
    case Field::CPPTYPE_INT64:
      return set(&A::SetInt64, &A::AddInt64, static_cast<int64_t>(number));
    case Field::CPPTYPE_UINT64:
      return set(&A::SetUInt64, &A::AddUInt64, number);
    case Field::CPPTYPE_BOOL:
      // false is the default, so an optional flag can only be true.
      return set(&A::SetBool, &A::AddBool, any ? number % 2 == 0 : true);
    case Field::CPPTYPE_FLOAT:
      return set(&A::SetFloat, &A::AddFloat, static_cast<float>(number) / 7);
    case Field::CPPTYPE_DOUBLE:
      return set(&A::SetDouble, &A::AddDouble, static_cast<double>(number) / 7);
    case Field::CPPTYPE_ENUM:
      // Picked by place in the enumeration, so gaps between its numbers do no harm.
      return access.SetEnum(&message, &field,
                            field.enum_type()->value(random() % field.enum_type()->value_count()));
    case Field::CPPTYPE_STRING: {
      // Bytes may be empty even in an optional field, text may not.
      const std::string value = Bytes(random, any || field.type() == Field::TYPE_BYTES);
      return field.is_repeated() ? access.AddString(&message, &field, value)
                                 : access.SetString(&message, &field, value);
    }
    case Field::CPPTYPE_MESSAGE:
      return FillAtRandom(field.is_repeated() ? *access.AddMessage(&message, &field)
                                              : *access.MutableMessage(&message, &field),
                          random);
  }
}

}  // namespace

void FillAtRandom(pb::Message& message, std::mt19937& random) {
  const pb::Descriptor& type = *message.GetDescriptor();
  for (int i = 0; i < type.field_count(); ++i) {
    const Field& field = *type.field(i);
    const bool isMessage = field.cpp_type() == Field::CPPTYPE_MESSAGE;
    // Repeated fields get 0 to 3 entries, an optional message is there half of the time, and other
    // optional fields in two cases out of three.
    const unsigned times = field.is_required()   ? 1
                           : field.is_repeated() ? random() % 4
                                                 : random() % (isMessage ? 2 : 3);
    // For a single field times > 0 turns 2 into 1, so it is filled once at most.
    for (unsigned time = 0; time < (field.is_repeated() ? times : times > 0); ++time)
      FillField(message, field, random);
  }
}
