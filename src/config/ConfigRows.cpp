#include "config/ConfigRows.h"

#include <algorithm>
#include <bit>
#include <utility>

void* ConfigRowStore::FindRow(int32_t id) const {
  if (!slots_) return nullptr;
  const Slot& slot = SlotOf(id);
  return slot.row ? rows_[slot.row - 1] : nullptr;
}

void ConfigRowStore::Clear() {
  rows_.clear();
  slots_.reset();  // the blocks stay, since a script may have kept a row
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

void ConfigRowStore::Index() {
  slotCount_ = std::bit_ceil(std::max<size_t>(8, rows_.size() + rows_.size() / 2));
  slots_ = std::make_unique<Slot[]>(slotCount_);
  uint32_t count = 0;
  for (std::byte* row : rows_) {
    const int32_t id = *reinterpret_cast<int32_t*>(row);
    Slot& slot = SlotOf(id);
    if (!slot.row) slot = {id, ++count};
    rows_[slot.row - 1] = row;
  }
  rows_.resize(count);
}

ConfigRowStore::Slot& ConfigRowStore::SlotOf(int32_t id) const {
  size_t place = (static_cast<uint32_t>(id) * 2654435769u) >> (32 - std::bit_width(slotCount_ - 1));
  while (slots_[place].row && slots_[place].id != id) place = (place + 1) & (slotCount_ - 1);
  return slots_[place];
}
