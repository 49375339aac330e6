#pragma once

#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <memory>
#include <string_view>
#include <type_traits>
#include <vector>

// The rows of one table by id, whatever their type: one block of rows, one of texts and an index.
class ConfigRowStore {
 public:
  explicit ConfigRowStore(size_t rowSize) : rowSize_(rowSize) {}
  ConfigRowStore(const ConfigRowStore&) = delete;
  ConfigRowStore& operator=(const ConfigRowStore&) = delete;

  size_t Size() const { return count_; }
  bool Empty() const { return count_ == 0; }
  bool Has(int32_t id) const { return FindRow(id) != nullptr; }

  // Filling, until the first row is handed out: rows move while the block grows.
  void Clear();
  // A fresh row with every field zero or empty. It is dropped by the next one unless it was stored.
  std::byte* NewRow();
  // Puts the new row under its id; a row that is there already is replaced in its place.
  void Store(int32_t id);
  // The text with "\n" turned into a line break. It stays as long as the rows.
  std::string_view KeepText(std::string_view text);
  // Gives back what the block holds too much.
  void Finish();

  // Null when there is none.
  void* FindRow(int32_t id) const;

 protected:
  std::byte* Rows() const { return rows_.get(); }

 private:
  struct Slot {
    int32_t id;
    uint32_t row;  // counted from 1; 0 for a free slot
  };
  struct Free {
    void operator()(std::byte* memory) const { std::free(memory); }
  };

  Slot& SlotOf(int32_t id) const;
  void Resize(size_t capacity);
  void Rehash(size_t size);

  size_t rowSize_;
  size_t count_ = 0;
  size_t capacity_ = 0;
  std::unique_ptr<std::byte[], Free> rows_;

  std::unique_ptr<Slot[]> slots_;  // open addressing, at most half full
  size_t slotCount_ = 0;

  std::vector<std::unique_ptr<char[]>> texts_;
  char* textEnd_ = nullptr;
  size_t textRoom_ = 0;
};

// Walks in the order in which the ids were first read.
template <class Row>
class ConfigRows : public ConfigRowStore {
 public:
  ConfigRows() : ConfigRowStore(sizeof(Row)) { static_assert(std::is_trivially_copyable_v<Row>); }
  const Row* Find(int32_t id) const { return static_cast<const Row*>(FindRow(id)); }
  const Row* begin() const { return reinterpret_cast<const Row*>(Rows()); }
  const Row* end() const { return begin() + Size(); }
};
