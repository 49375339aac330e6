#include "engine/codecs/Wire.h"

#include <algorithm>
#include <utility>

namespace engine {

static_assert(std::endian::native == std::endian::little);

// Under the address sanitizer each record has its own block, so that every wrong access is seen.
constexpr bool kCheckedMemory = __has_feature(address_sanitizer);

void UnknownFields::Append(std::string_view field) {
  if (field.empty()) return;
  if (!bytes_) bytes_ = std::make_unique<std::string>();
  bytes_->append(field);
}

void RecordMemory::NextBlock(size_t size) {
  const size_t usual = kCheckedMemory ? 0 : 1000;  // larger ones cost the allocator more than they save
  const size_t total = std::max(usual, sizeof(Block) + size);
  Leave();
  block_ = new (::operator new(total)) Block;
  block_->size = static_cast<uint32_t>(total);
}

void WireReader::Fail(const char* what) {
  throw WireError(std::string("Malformed message: ") + what);
}

WireReader::Parsed WireReader::LongVarint(const char* place, const char* limit, const WireInput& input) {
  if (input.end - place >= 8) {
    uint64_t word;
    std::memcpy(&word, place, sizeof word);
    const uint64_t last = ~word & 0x8080808080808080;  // set in bytes without a successor
    if (last) {
      // Drops what follows the first of them, then closes the gaps of one bit between the bytes.
      place += std::countr_zero(last) / 8 + 1;
      if (place > limit) Fail("a number without an end");
      word &= (last ^ (last - 1)) & 0x7F7F7F7F7F7F7F7F;
      word = (word & 0x007F007F007F007F) | (word & 0x7F007F007F007F00) >> 1;
      word = (word & 0x00003FFF00003FFF) | (word & 0x3FFF00003FFF0000) >> 2;
      return {(word & 0x000000000FFFFFFF) | (word & 0x0FFFFFFF00000000) >> 4, place};
    }
  }
  uint64_t number = 0;
  for (int shift = 0; shift < 70 && place < limit; shift += 7) {
    const auto byte = static_cast<uint8_t>(*place++);
    number |= static_cast<uint64_t>(byte & 0x7F) << shift;
    if (byte < 0x80) return {number, place};
  }
  Fail("a number without an end");
}

WireReader::Parsed WireReader::LongTag(const char* place, const char* limit, const WireInput& input) {
  const Parsed tag = LongVarint(place, limit, input);
  if (tag.number < 8 || tag.number > UINT32_MAX) Fail("a field without a number");
  return tag;
}

WireReader::Parsed WireReader::Fixed(const char* place, const char* limit, ptrdiff_t size) {
  if (limit - place < size) Fail("a number without an end");
  uint64_t number = 0;
  std::memcpy(&number, place, static_cast<size_t>(size));
  return {number, place + size};
}

WireReader::Parsed WireReader::LongNumber(const char* place, const char* limit, const WireInput& input,
                                          uint32_t kind, bool isSigned) {
  if (kind == kVarint) [[likely]]
    return LongVarint(place, limit, input);
  if (kind == kFixed64) return Fixed(place, limit, 8);
  if (kind != kFixed32) Fail("a value of another kind");
  Parsed parsed = Fixed(place, limit, 4);
  if (isSigned) parsed.number = static_cast<uint64_t>(static_cast<int32_t>(parsed.number));
  return parsed;
}

const char* WireReader::Skip(const char* place, const char* limit, WireInput& input, uint32_t kind) {
  WireReader in(place, limit, input, kind);
  switch (kind) {
    case kVarint:
      in.Varint();
      break;
    case kBytes:
      in.Bytes();
      break;
    case kFixed32:
      in.Take(Fixed(place, limit, 4));
      break;
    case kFixed64:
      in.Take(Fixed(place, limit, 8));
      break;
    default:
      Fail("a field of an unknown kind");
  }
  return in.place_;
}

// How many texts or messages of one list follow each other from here.
size_t WireReader::CountElements(const char* place, const char* limit, WireInput& input, uint32_t tag) {
  WireReader in(place, limit, input, tag);
  size_t count = 0;
  do {
    ++count;
    in.Bytes();
  } while (in.Again());
  if (count > input.elementsLeft) Fail("more records than allowed");
  input.elementsLeft -= count;
  return count;
}

thread_local WireOutput::Buffer WireOutput::spare_;

WireOutput::WireOutput() : buffer_(std::exchange(spare_, {})) {}

WireOutput::~WireOutput() {
  if (buffer_.size <= 1 << 20) spare_ = std::move(buffer_);
}

char* WireOutput::Grow(const char* place, size_t size) {
  const std::string_view written = Written(place);
  const size_t capacity = std::max<size_t>(4096, 2 * (written.size() + size));
  Buffer larger{std::make_unique_for_overwrite<char[]>(capacity), capacity};
  char* start = larger.begin.get() + capacity - written.size();
  if (!written.empty()) std::memcpy(start, written.data(), written.size());
  buffer_ = std::move(larger);
  return start;
}

void WireWriter::Fail(const char* what) {
  throw WireError(std::string("A message cannot be written: ") + what);
}

char* WireWriter::Put(std::string_view bytes, char* place, WireOutput& output) {
  if (bytes.empty()) return place;
  place = output.Reserve(place, bytes.size()) - bytes.size();
  std::memcpy(place, bytes.data(), bytes.size());
  return place;
}

char* WireWriter::PutLongVarint(uint64_t value, char* place) {
  const int size = (std::bit_width(value) + 6) / 7;
  if (size <= 8) {
    // Spreads groups of seven bits over bytes, marks all but the last, and ends them at the place.
    uint64_t word = (value & 0x000000000FFFFFFF) | (value & 0x00FFFFFFF0000000) << 4;
    word = (word & 0x00003FFF00003FFF) | (word & 0x0FFFC0000FFFC000) << 2;
    word = (word & 0x007F007F007F007F) | (word & 0x3F803F803F803F80) << 1;
    word |= 0x8080808080808080 & ((uint64_t{1} << 8 * (size - 1)) - 1);
    word <<= 8 * (8 - size);
    std::memcpy(place - 8, &word, 8);
    return place - size;
  }
  place -= size;
  char* next = place;
  for (; value >= 0x80; value >>= 7) *next++ = static_cast<char>(value | 0x80);
  *next = static_cast<char>(value);
  return place;
}

}  // namespace engine
