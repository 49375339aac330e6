#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string_view>
#include <type_traits>
#include <vector>

// The rows of one table by id, whatever their type. Rows and their texts lie side by side in a few blocks and
// never move.
class ConfigRowStore {
 public:
  ConfigRowStore() = default;
  ConfigRowStore(const ConfigRowStore&) = delete;
  ConfigRowStore& operator=(const ConfigRowStore&) = delete;

  size_t Size() const { return rows_.size(); }
  bool Empty() const { return rows_.empty(); }
  bool Has(int32_t id) const { return FindRow(id) != nullptr; }
  // Null when there is none.
  void* FindRow(int32_t id) const;

  void Clear();
  // Room for a row or for the characters of a text.
  std::byte* Allocate(size_t size, size_t alignment);
  // The row begins with its id.
  void Add(std::byte* row) { rows_.push_back(row); }
  // Makes the rows findable. Of those with the same id the last one counts, in the place of the first.
  void Index();

 protected:
  const std::vector<std::byte*>& Rows() const { return rows_; }

 private:
  struct Slot {
    int32_t id;
    uint32_t row;  // counted from 1; 0 for a free slot
  };
  Slot& SlotOf(int32_t id) const;

  std::vector<std::byte*> rows_;
  std::unique_ptr<Slot[]> slots_;  // open addressing, at most two thirds full
  size_t slotCount_ = 0;

  std::vector<std::unique_ptr<std::byte[]>> blocks_;
  std::byte* free_ = nullptr;
  size_t room_ = 0;
};

// Walks in the order in which the ids were first read.
template <class Row>
class ConfigRows : public ConfigRowStore {
  static_assert(std::is_trivially_copyable_v<Row>);

 public:
  class Iterator {
   public:
    using value_type = Row;
    using difference_type = ptrdiff_t;
    explicit Iterator(std::byte* const* place = nullptr) : place_(place) {}
    const Row& operator*() const { return *reinterpret_cast<const Row*>(*place_); }
    const Row* operator->() const { return &**this; }
    Iterator& operator++() { return ++place_, *this; }
    Iterator operator++(int) { return Iterator(place_++); }
    bool operator==(const Iterator&) const = default;

   private:
    std::byte* const* place_;
  };

  const Row* Find(int32_t id) const { return static_cast<const Row*>(FindRow(id)); }
  Iterator begin() const { return Iterator(Rows().data()); }
  Iterator end() const { return Iterator(Rows().data() + Size()); }
};

// Registers the row classes of all tables: "CF_HeadBox.DataEntry" and so on.
void RegisterConfigRows();
