#include "config/ConfigRows.h"

#include <algorithm>
#include <bit>
#include <cstdlib>
#include <cstring>
#include <new>
#include <utility>

void ConfigRowStore::Clear() {
  count_ = 0;
  std::fill_n(slots_.get(), slotCount_, Slot{});
  texts_.clear();
  textRoom_ = 0;
}

std::byte* ConfigRowStore::NewRow() {
  if (count_ == capacity_) Resize(std::max<size_t>(16, capacity_ * 2));
  std::byte* row = rows_.get() + count_ * rowSize_;
  std::memset(row, 0, rowSize_);
  return row;
}

void ConfigRowStore::Store(int32_t id) {
  if (2 * (count_ + 1) > slotCount_) Rehash(std::max<size_t>(32, slotCount_ * 2));
  Slot& slot = SlotOf(id);
  if (slot.row)
    std::memcpy(rows_.get() + (slot.row - 1) * rowSize_, rows_.get() + count_ * rowSize_, rowSize_);
  else
    slot = {id, static_cast<uint32_t>(++count_)};
}

std::string_view ConfigRowStore::KeepText(std::string_view text) {
  if (text.empty()) return {};
  if (text.size() > textRoom_) {
    textRoom_ = std::max<size_t>(text.size(), 32 * 1024);
    textEnd_ = texts_.emplace_back(new char[textRoom_]).get();
  }
  char* const begin = textEnd_;
  const char* from = text.data();
  const char* const end = from + text.size();
  while (const auto* slash = static_cast<const char*>(std::memchr(from, '\\', end - from))) {
    const bool lineBreak = slash + 1 < end && slash[1] == 'n';
    textEnd_ = std::copy(from, slash, textEnd_);
    *textEnd_++ = lineBreak ? '\n' : '\\';
    from = slash + (lineBreak ? 2 : 1);
  }
  textEnd_ = std::copy(from, end, textEnd_);
  textRoom_ -= textEnd_ - begin;
  return {begin, static_cast<size_t>(textEnd_ - begin)};
}

void ConfigRowStore::Finish() {
  Resize(count_);
}

void* ConfigRowStore::FindRow(int32_t id) const {
  if (!count_) return nullptr;
  const Slot& slot = SlotOf(id);
  return slot.row ? rows_.get() + (slot.row - 1) * rowSize_ : nullptr;
}

ConfigRowStore::Slot& ConfigRowStore::SlotOf(int32_t id) const {
  size_t place = (static_cast<uint32_t>(id) * 2654435769u) >> (32 - std::bit_width(slotCount_ - 1));
  while (slots_[place].row && slots_[place].id != id) place = (place + 1) & (slotCount_ - 1);
  return slots_[place];
}

void ConfigRowStore::Resize(size_t capacity) {
  if (capacity == capacity_) return;
  if (!capacity) {
    rows_.reset();
  } else {
    void* memory = std::realloc(rows_.get(), capacity * rowSize_);
    if (!memory) throw std::bad_alloc();
    static_cast<void>(rows_.release());
    rows_.reset(static_cast<std::byte*>(memory));
  }
  capacity_ = capacity;
}

void ConfigRowStore::Rehash(size_t size) {
  const std::unique_ptr<Slot[]> old = std::exchange(slots_, std::make_unique<Slot[]>(size));
  const size_t oldSize = std::exchange(slotCount_, size);
  for (size_t i = 0; i < oldSize; ++i)
    if (old[i].row) SlotOf(old[i].id) = old[i];
}
