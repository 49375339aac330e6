#pragma once

#include <bit>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// Messages of tagged fields: numbers as varints, everything else with its length before it.
// A record offers Read(WireReader&) and Write(WireWriter&) const; both are generated from the schema.
namespace engine {

class WireError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// The fields of a message that its record does not declare, as they came.
class UnknownFields {
 public:
  UnknownFields() = default;
  UnknownFields(const UnknownFields& other) { Append(other.Bytes()); }
  UnknownFields(UnknownFields&&) noexcept = default;
  UnknownFields& operator=(UnknownFields other) noexcept {
    bytes_ = std::move(other.bytes_);
    return *this;
  }

  std::string_view Bytes() const { return bytes_ ? std::string_view(*bytes_) : std::string_view(); }
  void Append(std::string_view field);

 private:
  std::unique_ptr<std::string> bytes_;  // rarely there, so kept small
};

// Reads the fields of one message after the other. Bad input throws a WireError.
class WireReader {
 public:
  // The bytes must stay until the last field is read.
  explicit WireReader(std::string_view bytes) : place_(bytes.data()), limit_(place_ + bytes.size()) {}

  // Goes to the next field; false at the end of the current message.
  bool Next() {
    if (place_ == limit_) return false;
    field_ = place_;
    const uint64_t tag = Varint();
    if (tag < 8 || tag > UINT32_MAX) Fail("a field without a number");
    number_ = static_cast<uint32_t>(tag >> 3);
    type_ = static_cast<Type>(tag & 7);
    return true;
  }
  uint32_t Number() const { return number_; }

  // The value of the current field. Numbers of any width are taken and keep their low bits.
  template <std::integral T>
  void Read(T& value) {
    value = type_ == Type::Varint ? static_cast<T>(Varint()) : static_cast<T>(Fixed(std::is_signed_v<T>));
  }
  template <class E>
  requires std::is_enum_v<E>
  void Read(E& value) {
    int32_t number;
    Read(number);
    if (!IsMember(static_cast<E>(number))) Fail("an undefined value of an enumeration");
    value = static_cast<E>(number);
  }
  void Read(bool& value);
  void Read(float& value);
  void Read(double& value);
  void Read(std::string& value) { value.assign(Bytes()); }
  void Read(std::optional<std::string>& value) { value.emplace(Bytes()); }

  // Adds to what is there already: a message is merged, a list or a byte value grows.
  template <class M>
  void Read(std::shared_ptr<M>& message) {
    const char* outer = Open();
    if (!message) message = std::make_shared_for_overwrite<M>();
    message->Read(*this);
    limit_ = outer;
  }
  template <class T>
  void Read(std::vector<T>& list) {
    if constexpr (std::integral<T>) {
      if (type_ == Type::Bytes) return ReadPacked(list);
    }
    Read(list.emplace_back());
  }
  void Append(std::optional<std::string>& value);

  // Keeps the current field, whatever it holds.
  void Keep(UnknownFields& unknown);

 private:
  enum class Type : uint8_t { Varint = 0, Fixed64 = 1, Bytes = 2, Fixed32 = 5 };

  [[noreturn]] static void Fail(const char* what);

  uint64_t Varint() {
    if (place_ < limit_ && *place_ >= 0) return static_cast<uint64_t>(*place_++);
    return LongVarint();
  }
  uint64_t LongVarint();
  uint64_t Fixed(bool isSigned);
  template <class T>
  T Raw();

  std::string_view Bytes() {
    if (type_ != Type::Bytes) Fail("a value of another kind");
    const uint64_t size = Varint();
    if (size > static_cast<uint64_t>(limit_ - place_)) Fail("a value longer than its message");
    const char* start = place_;
    place_ += size;
    return {start, static_cast<size_t>(size)};
  }
  // Limits reading to the current field's value; gives the limit to return to.
  const char* Open() {
    const std::string_view value = Bytes();
    const char* outer = limit_;
    place_ = value.data();
    limit_ = place_ + value.size();
    return outer;
  }
  template <class T>
  void ReadPacked(std::vector<T>& list) {
    const char* outer = Open();
    while (place_ != limit_) list.push_back(static_cast<T>(Varint()));
    limit_ = outer;
  }

  const char* place_;
  const char* limit_;
  const char* field_ = nullptr;  // where the current field begins
  uint32_t number_ = 0;
  Type type_ = Type::Varint;
};

// Writes a message from its end to its beginning: so the length of whatever it holds is known when it is due.
// Records write their fields in falling order. Numbers at 0, empty texts and absent values are left out;
// enumerations are always written.
class WireWriter {
 public:
  std::string_view Bytes() const { return {place_, Size()}; }

  template <std::integral T>
  void Write(uint32_t number, T value) {
    if (value) WriteAlways(number, value);
  }
  template <class E>
  requires std::is_enum_v<E>
  void Write(uint32_t number, E value) {
    if (!IsMember(value)) Fail("an undefined value of an enumeration");
    WriteAlways(number, static_cast<int32_t>(value));
  }
  void Write(uint32_t number, float value);
  void Write(uint32_t number, double value);
  void Write(uint32_t number, const std::string& value) {
    if (!value.empty()) WriteAlways(number, value);
  }
  void Write(uint32_t number, const std::optional<std::string>& value) {
    if (value) WriteAlways(number, *value);
  }
  template <class M>
  void Write(uint32_t number, const std::shared_ptr<M>& message) {
    if (message) WriteAlways(number, message);
  }
  template <class T>
  void Write(uint32_t number, const std::vector<T>& list) {
    for (size_t i = list.size(); i > 0; --i) WriteAlways(number, list[i - 1]);
  }
  void Write(const UnknownFields& unknown) { Put(unknown.Bytes()); }

  template <std::integral T>
  void WriteAlways(uint32_t number, T value) {
    Reserve(kMaxVarint + kMaxVarint);
    PutVarint(static_cast<uint64_t>(value));
    PutVarint(number << 3);
  }
  void WriteAlways(uint32_t number, const std::string& value) {
    Put(value);
    PutLength(number, value.size());
  }
  template <class M>
  void WriteAlways(uint32_t number, const std::shared_ptr<M>& message) {
    if (!message) Fail("a list with an absent message");
    const size_t before = Size();
    message->Write(*this);
    PutLength(number, Size() - before);
  }

  [[noreturn]] static void Fail(const char* what);

 private:
  static constexpr size_t kMaxVarint = 10;

  size_t Size() const { return static_cast<size_t>(end_ - place_); }
  void Reserve(size_t size) {
    if (static_cast<size_t>(place_ - buffer_.get()) < size) Grow(size);
  }
  void Grow(size_t size);

  void PutVarint(uint64_t value) {
    if (value < 0x80) {
      *--place_ = static_cast<char>(value);
      return;
    }
    const int size = (std::bit_width(value) + 6) / 7;
    char* place = place_ -= size;
    for (; value >= 0x80; value >>= 7) *place++ = static_cast<char>(value | 0x80);
    *place = static_cast<char>(value);
  }
  void PutLength(uint32_t number, size_t size) {
    Reserve(kMaxVarint + kMaxVarint);
    PutVarint(size);
    PutVarint(number << 3 | 2);
  }
  void Put(std::string_view bytes) {
    if (bytes.empty()) return;
    Reserve(bytes.size());
    place_ -= bytes.size();
    std::memcpy(place_, bytes.data(), bytes.size());
  }

  std::unique_ptr<char[]> buffer_;
  char* place_ = nullptr;  // the bytes lie between here and the end
  char* end_ = nullptr;
};

}  // namespace engine
