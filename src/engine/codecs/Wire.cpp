#include "engine/codecs/Wire.h"

#include <algorithm>

namespace engine {

static_assert(std::endian::native == std::endian::little);

void UnknownFields::Append(std::string_view field) {
  if (field.empty()) return;
  if (!bytes_) bytes_ = std::make_unique<std::string>();
  bytes_->append(field);
}

void WireReader::Fail(const char* what) {
  throw WireError(std::string("Malformed message: ") + what);
}

uint64_t WireReader::LongVarint() {
  uint64_t value = 0;
  for (int shift = 0; shift < 70 && place_ < limit_; shift += 7) {
    const auto byte = static_cast<uint8_t>(*place_++);
    value |= static_cast<uint64_t>(byte & 0x7F) << shift;
    if (byte < 0x80) return value;
  }
  Fail("a number without an end");
}

template <class T>
T WireReader::Raw() {
  if (limit_ - place_ < static_cast<ptrdiff_t>(sizeof(T))) Fail("a number without an end");
  T value;
  std::memcpy(&value, place_, sizeof value);
  place_ += sizeof value;
  return value;
}

uint64_t WireReader::Fixed(bool isSigned) {
  if (type_ == Type::Fixed64) return Raw<uint64_t>();
  if (type_ != Type::Fixed32) Fail("a value of another kind");
  return isSigned ? static_cast<uint64_t>(Raw<int32_t>()) : Raw<uint32_t>();
}

void WireReader::Read(bool& value) {
  uint64_t number;
  Read(number);
  if (number > 1) Fail("a flag that is neither 0 nor 1");
  value = number != 0;
}

void WireReader::Read(float& value) {
  if (type_ != Type::Fixed32) Fail("a value of another kind");
  value = Raw<float>();
}

void WireReader::Read(double& value) {
  if (type_ != Type::Fixed64) Fail("a value of another kind");
  value = Raw<double>();
}

void WireReader::Append(std::optional<std::string>& value) {
  const std::string_view bytes = Bytes();
  if (!value) value.emplace();
  value->append(bytes);
}

void WireReader::Keep(UnknownFields& unknown) {
  switch (type_) {
    case Type::Varint:
      Varint();
      break;
    case Type::Fixed64:
      Raw<uint64_t>();
      break;
    case Type::Bytes:
      Bytes();
      break;
    case Type::Fixed32:
      Raw<uint32_t>();
      break;
    default:
      Fail("a field of an unknown kind");
  }
  unknown.Append({field_, static_cast<size_t>(place_ - field_)});
}

void WireWriter::Fail(const char* what) {
  throw WireError(std::string("A message cannot be written: ") + what);
}

void WireWriter::Write(uint32_t number, float value) {
  if (value == 0) return;
  Put({reinterpret_cast<const char*>(&value), sizeof value});
  Reserve(kMaxVarint);
  PutVarint(number << 3 | 5);
}

void WireWriter::Write(uint32_t number, double value) {
  if (value == 0) return;
  Put({reinterpret_cast<const char*>(&value), sizeof value});
  Reserve(kMaxVarint);
  PutVarint(number << 3 | 1);
}

void WireWriter::Grow(size_t size) {
  const size_t used = Size();
  const size_t capacity = std::max<size_t>(512, 2 * (used + size));
  auto buffer = std::make_unique_for_overwrite<char[]>(capacity);
  char* end = buffer.get() + capacity;
  if (used) std::memcpy(end - used, place_, used);
  buffer_ = std::move(buffer);
  end_ = end;
  place_ = end - used;
}

}  // namespace engine
