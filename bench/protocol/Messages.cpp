// Decoding and encoding of large answers beside the official C++ library, on the same bytes.

#include <benchmark/benchmark.h>

#include <random>

#include "battle.pb.h"
#include "mail.pb.h"
#include "protocol/GamePBSerializer.h"
#include "protocol/Mail.h"
#include "protocol/World.h"
#include "world.pb.h"

namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

// Counts, levels, row ids, times and user ids: each field holds one kind of them, as it does in the game.
uint64_t Number(size_t kind, std::mt19937& random) {
  // The remainder picks the size of the number, and with it the length of its varint. Kinds 0 to 2
  // give numbers of three to seven bytes, 3 and 4 share the range 1000 to 100999, and 5 to 7 fall
  // through to 1 to 100, which fits in one byte.
  switch (kind % 8) {
    case 0:
      return 1700000000 + random() % 10000000;
    case 1:
      return 1000000 + random() % 9000000;
    case 2:
      // The sum needs 43 bits. In a 32-bit field the casts in Fill keep only the random part,
      // because the low 32 bits of 7 << 40 are zero; as an int32_t it may turn out negative.
      return (uint64_t{7} << 40) + random();
    case 3:
    case 4:
      return 1000 + random() % 100000;
    default:
      return 1 + random() % 100;
  }
}

// Fills lists with `length` elements at the top and a few further down. A quarter of the fields is mostly
// empty.
void Fill(Message& message, int length, std::mt19937& random) {
  const auto& access = *message.GetReflection();
  for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
    const FieldDescriptor* field = message.GetDescriptor()->field(i);
    // Nine characters are the length of "Official." with its dot, so the hash depends on the names
    // of message and field alone. A field therefore has the same kind in each element of a list.
    const size_t kind = std::hash<std::string>()(field->full_name().substr(9));
    // The second comparison flips the first in one of 16 draws. Kind 32 gives 32 / 8 % 4 = 0, so
    // the field is left out 15 times of 16; kind 40 gives 1, so it is left out once in 16.
    const bool empty = (kind / 8 % 4 == 0) != (random() % 16 == 0);
    // Required fields are filled in any case, since a message without them doesn't count as
    // complete. A length of 0 marks the levels below the top; at the top no field is skipped.
    if (!field->is_required() && length == 0 && empty) continue;
    const bool list = field->is_repeated();
    // A single field takes one round. A list takes `length` rounds at the top and one to four
    // further down.
    for (int n = list ? (length ? length : 1 + static_cast<int>(random() % 4)) : 1; n > 0; --n) {
      const uint64_t number = Number(kind, random);
      switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
          list ? access.AddInt32(&message, field, static_cast<int32_t>(number))
               : access.SetInt32(&message, field, static_cast<int32_t>(number));
          break;
        case FieldDescriptor::CPPTYPE_UINT32:
          list ? access.AddUInt32(&message, field, static_cast<uint32_t>(number))
               : access.SetUInt32(&message, field, static_cast<uint32_t>(number));
          break;
        case FieldDescriptor::CPPTYPE_INT64:
          list ? access.AddInt64(&message, field, static_cast<int64_t>(number))
               : access.SetInt64(&message, field, static_cast<int64_t>(number));
          break;
        case FieldDescriptor::CPPTYPE_UINT64:
          list ? access.AddUInt64(&message, field, number) : access.SetUInt64(&message, field, number);
          break;
        case FieldDescriptor::CPPTYPE_BOOL:
          access.SetBool(&message, field, true);
          break;
        case FieldDescriptor::CPPTYPE_FLOAT:
          access.SetFloat(&message, field, 0.5f);
          break;
        case FieldDescriptor::CPPTYPE_DOUBLE:
          access.SetDouble(&message, field, 0.5);
          break;
        case FieldDescriptor::CPPTYPE_ENUM:
          access.SetEnumValue(&message, field, 1);
          break;
        case FieldDescriptor::CPPTYPE_STRING: {
          // Fields of type bytes come here too, as they share this C++ type with strings. The
          // length runs from 4 to 23.
          const std::string text(4 + random() % 20, 'x');
          list ? access.AddString(&message, field, text) : access.SetString(&message, field, text);
          break;
        }
        case FieldDescriptor::CPPTYPE_MESSAGE:
          // Passing 0 keeps the lists inside an element short, so the sample grows in step with
          // `length` and not with a power of it.
          Fill(list ? *access.AddMessage(&message, field) : *access.MutableMessage(&message, field), 0,
               random);
          break;
      }
    }
  }
}

template <class Official>
std::string Sample(int length) {
  // The seed is fixed, so each benchmark of the same message and length works on the same bytes.
  std::mt19937 random(1);
  Official message;
  Fill(message, length, random);
  return message.SerializeAsString();
}

template <class Official, int length>
void DecodeOfficial(benchmark::State& state) {
  const std::string bytes = Sample<Official>(length);
  for (auto _ : state) {
    // A new message for each round puts its allocation and release into the measured time, and no
    // round profits from memory that an earlier one left behind.
    const auto message = std::make_unique<Official>();
    benchmark::DoNotOptimize(message->ParseFromString(bytes));
  }
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * bytes.size()));
}

template <class Official, class Ours, int length>
void DecodeOurs(benchmark::State& state) {
  const std::string bytes = Sample<Official>(length);
  for (auto _ : state) benchmark::DoNotOptimize(GamePBSerializer::Decode<Ours>(bytes));
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * bytes.size()));
}

template <class Official, int length>
void EncodeOfficial(benchmark::State& state) {
  Official message;
  message.ParseFromString(Sample<Official>(length));
  for (auto _ : state) benchmark::DoNotOptimize(message.SerializeAsString());
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * message.ByteSizeLong()));
}

template <class Official, class Ours, int length>
void EncodeOurs(benchmark::State& state) {
  const std::string bytes = Sample<Official>(length);
  const auto message = GamePBSerializer::Decode<Ours>(bytes);
  // One round trip before the timing proves that both libraries write the same bytes, down to the
  // order of fields. After SkipWithError the loop below doesn't run, so no time is reported for a
  // wrong encoding.
  if (GamePBSerializer::Encode(*message) != bytes) state.SkipWithError("the bytes differ");
  for (auto _ : state) benchmark::DoNotOptimize(GamePBSerializer::Encode(*message));
  state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * bytes.size()));
}

// The message must have the same name in both namespaces. `name` has to be a string literal, since
// it is joined with its neighbours: "MailList" gives "Decode/MailList/official" and three more.
#define COMPARE(name, type, length)                                                            \
  BENCHMARK(DecodeOfficial<Official::type, length>)->Name("Decode/" name "/official");         \
  BENCHMARK(DecodeOurs<Official::type, Protocol::type, length>)->Name("Decode/" name "/ours"); \
  BENCHMARK(EncodeOfficial<Official::type, length>)->Name("Encode/" name "/official");         \
  BENCHMARK(EncodeOurs<Official::type, Protocol::type, length>)->Name("Encode/" name "/ours")

COMPARE("BattleReport", ST_BattleInfo_PB, 30);
COMPARE("MailList", ST_MailAsset_PB, 50);
COMPARE("WorldAnswer", ST_WorldDataEntryList_PB, 200);

}  // namespace
