#include "config/ConfigRows.h"

#include <algorithm>
#include <bit>
#include <utility>

void* ConfigRowStore::FindRow(int32_t id) const {
  if (rows_.empty()) return nullptr;
  const Slot& slot = SlotOf(id);
  return slot.row ? rows_[slot.row - 1] : nullptr;
}

void ConfigRowStore::Clear() {
  rows_.clear();
  std::fill_n(slots_.get(), slotCount_, Slot{});
  blocks_.clear();
  room_ = 0;
}

std::byte* ConfigRowStore::Allocate(size_t size, size_t alignment) {
  const size_t padding = -reinterpret_cast<uintptr_t>(free_) & (alignment - 1);
  if (size + padding > room_) {
    // Most tables are small; the blocks of large ones grow.
    const size_t length = std::max(size, size_t{2048} << std::min<size_t>(blocks_.size(), 7));
    free_ = blocks_.emplace_back(new std::byte[length]).get();
    room_ = length;
  } else {
    free_ += padding;
    room_ -= padding;
  }
  room_ -= size;
  return std::exchange(free_, free_ + size);
}

void ConfigRowStore::Store(int32_t id, std::byte* row) {
  if (2 * (rows_.size() + 1) > slotCount_) Rehash(std::max<size_t>(16, slotCount_ * 4));
  Slot& slot = SlotOf(id);
  if (slot.row) {
    rows_[slot.row - 1] = row;
  } else {
    rows_.push_back(row);
    slot = {id, static_cast<uint32_t>(rows_.size())};
  }
}

ConfigRowStore::Slot& ConfigRowStore::SlotOf(int32_t id) const {
  size_t place = (static_cast<uint32_t>(id) * 2654435769u) >> (32 - std::bit_width(slotCount_ - 1));
  while (slots_[place].row && slots_[place].id != id) place = (place + 1) & (slotCount_ - 1);
  return slots_[place];
}

void ConfigRowStore::Rehash(size_t size) {
  const std::unique_ptr<Slot[]> old = std::exchange(slots_, std::make_unique<Slot[]>(size));
  const size_t oldSize = std::exchange(slotCount_, size);
  for (size_t i = 0; i < oldSize; ++i)
    if (old[i].row) SlotOf(old[i].id) = old[i];
}
