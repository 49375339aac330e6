#pragma once

#include <atomic>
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
#include <utility>
#include <vector>

#define WIRE_INLINE [[gnu::always_inline]] inline

// Messages of tagged fields: numbers as varints, everything else with its length before it.
// A record offers Read(std::string_view, WireInput&) and
// char* Write(char*, WireOutput&) const; both are generated from the schema.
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

// Memory for the records that one reader makes, cut from blocks that hold a handful each.
// A block is freed with the last of its records, whenever and on whatever thread that goes.
class RecordMemory {
 public:
  RecordMemory() = default;
  RecordMemory(const RecordMemory&) = delete;
  RecordMemory& operator=(const RecordMemory&) = delete;
  ~RecordMemory() { Leave(); }

  template <class M>
  std::shared_ptr<M> Make() {
    // The control block of a shared pointer takes less than 64 bytes.
    return std::allocate_shared_for_overwrite<M>(Allocator<M>{BlockFor(sizeof(M) + 64)});
  }

 private:
  struct Block {
    std::atomic<uint32_t> owners = kReader;  // live records, and a large number while the reader uses it
    uint32_t records = 0;                    // made so far
    uint32_t used = sizeof(Block);
    uint32_t size = 0;
  };
  static constexpr uint32_t kReader = 1u << 31;

  template <class T>
  struct Allocator {
    using value_type = T;
    Block* block;

    explicit Allocator(Block* from) : block(from) {}
    template <class U>
    Allocator(const Allocator<U>& other) : block(other.block) {}
    T* allocate(size_t) {
      static_assert(alignof(T) <= 8);
      void* place = reinterpret_cast<char*>(block) + block->used;
      block->used += (sizeof(T) + 7) & ~size_t{7};
      ++block->records;
      return static_cast<T*>(place);
    }
    void deallocate(T*, size_t) { Release(block, 1); }
    bool operator==(const Allocator&) const = default;
  };

  Block* BlockFor(size_t size) {
    if (!block_ || block_->size - block_->used < size) NextBlock(size);
    return block_;
  }
  void NextBlock(size_t size);
  void Leave() {
    if (block_) Release(block_, kReader - block_->records);
  }
  static void Release(Block* block, uint32_t owners) {
    if (block->owners.fetch_sub(owners, std::memory_order_acq_rel) == owners) ::operator delete(block);
  }

  Block* block_ = nullptr;
};

// What the readers of a message and of all messages within it share. The bytes must stay while they read.
struct WireInput {
  explicit WireInput(std::string_view all) : end(all.data() + all.size()) {}

  const char* end;
  RecordMemory memory;
  // Of all lists of messages and texts together. Two bytes make a record of a hundred, so the length of the
  // input is no bound for the memory.
  size_t elementsLeft = 500'000;
};

// Reads the fields of one message, one after the other. Bad input throws a WireError.
// Meant to be a local variable whose members stay in registers: so everything here is either inline
// or a static function that takes and gives the place in the input.
class WireReader {
 public:
  WIRE_INLINE WireReader(std::string_view message, WireInput& input)
      : place_(message.data()), limit_(place_ + message.size()), input_(input) {}

  // Goes to the next field; false at the end of the message.
  WIRE_INLINE bool Next() {
    if (place_ == limit_) return false;
    field_ = place_;
    tag_ = static_cast<uint8_t>(*place_);
    if (tag_ >= 8 && tag_ < 0x80) [[likely]]
      ++place_;
    else
      tag_ = static_cast<uint32_t>(Take(LongTag(place_, limit_, input_)));
    return true;
  }
  WIRE_INLINE uint32_t Number() const { return tag_ >> 3; }

  // The value of the current field. Numbers of any width are taken and keep their low bits.
  template <std::integral T>
  WIRE_INLINE void Read(T& value) {
    if (Kind() == kVarint && place_ < limit_ && static_cast<uint8_t>(*place_) < 0x80) {
      value = static_cast<T>(*place_++);
    } else {
      value = static_cast<T>(Take(LongNumber(place_, limit_, input_, Kind(), std::is_signed_v<T>)));
    }
  }
  template <class E>
  requires std::is_enum_v<E>
  WIRE_INLINE void Read(E& value) {
    int32_t number;
    Read(number);
    if (!IsMember(static_cast<E>(number))) Fail("an undefined value of an enumeration");
    value = static_cast<E>(number);
  }
  WIRE_INLINE void Read(bool& value) {
    uint64_t number;
    Read(number);
    if (number > 1) Fail("a flag that is neither 0 nor 1");
    value = number != 0;
  }
  WIRE_INLINE void Read(float& value) {
    if (Kind() != kFixed32) Fail("a value of another kind");
    value = std::bit_cast<float>(static_cast<uint32_t>(Take(Fixed(place_, limit_, sizeof value))));
  }
  WIRE_INLINE void Read(double& value) {
    if (Kind() != kFixed64) Fail("a value of another kind");
    value = std::bit_cast<double>(Take(Fixed(place_, limit_, sizeof value)));
  }
  WIRE_INLINE void Read(std::string& value) { value.assign(Bytes()); }
  WIRE_INLINE void Read(std::optional<std::string>& value) { value.emplace(Bytes()); }

  // Adds to what is there already: a message is merged, a list or a byte value grows.
  template <class M>
  WIRE_INLINE void Read(std::shared_ptr<M>& message) {
    const std::string_view bytes = Bytes();
    if (!message) message = input_.memory.Make<M>();
    message->Read(bytes, input_);
  }
  template <class T>
  WIRE_INLINE void Read(std::vector<T>& list) {
    place_ = ReadList(list, place_, limit_, input_, tag_);
  }
  WIRE_INLINE void Append(std::optional<std::string>& value) {
    const std::string_view bytes = Bytes();
    if (!value) value.emplace();
    value->append(bytes);
  }

  // Keeps the current field, whatever it holds.
  WIRE_INLINE void Keep(UnknownFields& unknown) {
    place_ = Skip(place_, limit_, input_, Kind());
    unknown.Append({field_, static_cast<size_t>(place_ - field_)});
  }

 private:
  static constexpr uint32_t kVarint = 0, kFixed64 = 1, kBytes = 2, kFixed32 = 5;

  // A number, and the place behind it.
  struct Parsed {
    uint64_t number;
    const char* end;
  };

  WIRE_INLINE WireReader(const char* place, const char* limit, WireInput& input, uint32_t tag)
      : place_(place), limit_(limit), input_(input), tag_(tag) {}

  [[noreturn]] static void Fail(const char* what);
  static Parsed LongTag(const char* place, const char* limit, const WireInput& input);
  static Parsed LongVarint(const char* place, const char* limit, const WireInput& input);
  static Parsed LongNumber(const char* place, const char* limit, const WireInput& input, uint32_t kind,
                           bool isSigned);
  static Parsed Fixed(const char* place, const char* limit, ptrdiff_t size);
  static const char* Skip(const char* place, const char* limit, WireInput& input, uint32_t kind);
  static size_t CountElements(const char* place, const char* limit, WireInput& input, uint32_t tag);

  WIRE_INLINE uint32_t Kind() const { return tag_ & 7; }
  WIRE_INLINE uint64_t Take(Parsed parsed) {
    place_ = parsed.end;
    return parsed.number;
  }
  WIRE_INLINE uint64_t Varint() {
    if (place_ < limit_ && static_cast<uint8_t>(*place_) < 0x80) return static_cast<uint64_t>(*place_++);
    return Take(LongVarint(place_, limit_, input_));
  }
  WIRE_INLINE std::string_view Bytes() {
    if (Kind() != kBytes) Fail("a value of another kind");
    const uint64_t size = Varint();
    if (size > static_cast<uint64_t>(limit_ - place_)) Fail("a value longer than its message");
    const char* start = place_;
    place_ += size;
    return {start, static_cast<size_t>(size)};
  }

  // Goes on to another value of the same list, if it follows directly.
  WIRE_INLINE bool Again() {
    if (tag_ >= 0x80 || place_ == limit_ || static_cast<uint8_t>(*place_) != tag_) return false;
    ++place_;
    return true;
  }
  template <class T>
  static const char* ReadList(std::vector<T>& list, const char* place, const char* limit, WireInput& input,
                              uint32_t tag) {
    WireReader in(place, limit, input, tag);
    size_t next = list.size();
    list.resize(next + CountElements(place, limit, input, tag));
    in.Read(list[next]);
    while (++next < list.size() && in.Next()) in.Read(list[next]);
    return in.place_;
  }
  template <std::integral T>
  static const char* ReadList(std::vector<T>& list, const char* place, const char* limit, WireInput& input,
                              uint32_t tag) {
    WireReader in(place, limit, input, tag);
    if (in.Kind() == kBytes) {
      const std::string_view packed = in.Bytes();
      WireReader numbers(packed, input);
      while (numbers.place_ != numbers.limit_) list.push_back(static_cast<T>(numbers.Varint()));
      return in.place_;
    }
    // Gathers them first, so that most lists are allocated once.
    T some[32];
    size_t count = 0;
    do {
      if (count == std::size(some)) list.insert(list.end(), some, some + std::exchange(count, 0));
      in.Read(some[count++]);
    } while (in.Again());
    list.insert(list.end(), some, some + count);
    return in.place_;
  }

  const char* place_;
  const char* limit_;
  WireInput& input_;
  const char* field_ = nullptr;  // where the current field begins
  uint32_t tag_ = 0;             // its number and the kind of its value
};

// The memory that a message and all messages within it are written to, from its end to its beginning:
// so the length of whatever a message holds is known when it is due.
class WireOutput {
 public:
  WireOutput();
  ~WireOutput();
  WireOutput(const WireOutput&) = delete;
  WireOutput& operator=(const WireOutput&) = delete;

  // Where the first message begins to write, and what it has written when it gave its place back.
  char* End() const { return buffer_.begin.get() + buffer_.size; }
  std::string_view Written(const char* place) const { return {place, Size(place)}; }

 private:
  friend class WireWriter;
  struct Buffer {
    std::unique_ptr<char[]> begin;
    size_t size = 0;
  };

  size_t Size(const char* place) const { return static_cast<size_t>(End() - place); }
  WIRE_INLINE char* Reserve(char* place, size_t size) {
    return static_cast<size_t>(place - buffer_.begin.get()) < size ? Grow(place, size) : place;
  }
  char* Grow(const char* place, size_t size);

  static thread_local Buffer spare_;  // left by this thread's last output
  Buffer buffer_;
};

// Writes the fields of one message; the record calls it for each in falling order.
// Numbers at 0, empty texts and absent values are left out; enumerations are always written.
// A local variable like WireReader.
class WireWriter {
 public:
  WIRE_INLINE WireWriter(char* place, WireOutput& output) : place_(place), output_(output) {}
  WIRE_INLINE char* Place() const { return place_; }

  template <std::integral T>
  WIRE_INLINE void Write(uint32_t number, T value) {
    if (value) WriteAlways(number, value);
  }
  template <class E>
  requires std::is_enum_v<E>
  WIRE_INLINE void Write(uint32_t number, E value) {
    if (!IsMember(value)) Fail("an undefined value of an enumeration");
    WriteAlways(number, static_cast<int32_t>(value));
  }
  WIRE_INLINE void Write(uint32_t number, float value) {
    if (value != 0) WriteFixed(number << 3 | 5, value);
  }
  WIRE_INLINE void Write(uint32_t number, double value) {
    if (value != 0) WriteFixed(number << 3 | 1, value);
  }
  WIRE_INLINE void Write(uint32_t number, const std::string& value) {
    if (!value.empty()) WriteAlways(number, value);
  }
  WIRE_INLINE void Write(uint32_t number, const std::optional<std::string>& value) {
    if (value) WriteAlways(number, *value);
  }
  template <class M>
  WIRE_INLINE void Write(uint32_t number, const std::shared_ptr<M>& message) {
    if (message) WriteAlways(number, message);
  }
  template <class T>
  WIRE_INLINE void Write(uint32_t number, const std::vector<T>& list) {
    if (!list.empty()) place_ = WriteList(number, list, place_, output_);
  }
  WIRE_INLINE void Write(const UnknownFields& unknown) {
    if (!unknown.Bytes().empty()) place_ = Put(unknown.Bytes(), place_, output_);
  }

  template <std::integral T>
  WIRE_INLINE void WriteAlways(uint32_t number, T value) {
    WriteVarint(number << 3, static_cast<uint64_t>(value));
  }
  WIRE_INLINE void WriteAlways(uint32_t number, const std::string& value) {
    place_ = Put(value, place_, output_);
    WriteVarint(number << 3 | 2, value.size());
  }
  template <class M>
  WIRE_INLINE void WriteAlways(uint32_t number, const std::shared_ptr<M>& message) {
    if (!message) Fail("a list with an absent message");
    const size_t before = output_.Size(place_);
    place_ = message->Write(place_, output_);
    WriteVarint(number << 3 | 2, output_.Size(place_) - before);
  }

 private:
  // For a number with its header; PutLongVarint may touch eight bytes for fewer.
  static constexpr size_t kRoom = 20;

  [[noreturn]] static void Fail(const char* what);
  static char* Put(std::string_view bytes, char* place, WireOutput& output);
  static char* PutLongVarint(uint64_t value, char* place);
  template <class T>
  static char* WriteList(uint32_t number, const std::vector<T>& list, char* place, WireOutput& output) {
    WireWriter out(place, output);
    for (size_t i = list.size(); i > 0; --i) out.WriteAlways(number, list[i - 1]);
    return out.place_;
  }

  WIRE_INLINE void WriteVarint(uint32_t tag, uint64_t value) {
    place_ = output_.Reserve(place_, kRoom);
    PutVarint(value);
    PutVarint(tag);
  }
  WIRE_INLINE void PutVarint(uint64_t value) {
    if (value < 0x80)
      *--place_ = static_cast<char>(value);
    else
      place_ = PutLongVarint(value, place_);
  }
  template <class T>
  void WriteFixed(uint32_t tag, T value) {
    place_ = Put({reinterpret_cast<const char*>(&value), sizeof value}, place_, output_);
    place_ = output_.Reserve(place_, kRoom);
    PutVarint(tag);
  }

  char* place_;  // what was written begins here
  WireOutput& output_;
};

}  // namespace engine

#undef WIRE_INLINE
