/*
 * Keeps entries in a vector in order of insertion, with a hash table from each key to its index
 * there. Removal leaves a null in the vector, which walks skip, so the other indices stay valid.
 * Append closes the gaps once they outnumber the live entries. Every entry has its own allocation,
 * so values don't move when the vector grows or is compacted.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

namespace detail {

// Texts can be looked up by a view, without a copy.
struct TextHash {
  using is_transparent = void;
  size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

// Lookup by view needs both this transparent hash and the transparent equal_to of the table; other
// key types use the standard hash.
template <class K>
using HashOf = std::conditional_t<std::is_same_v<K, std::string>, TextHash, std::hash<K>>;

}  // namespace detail

// A map that walks in the order of first insertion; overwriting keeps the place.
// A walk goes on whatever entry is removed meanwhile. References to values stay good until their removal.
template <class K, class V>
class OrderedMap {
 public:
  using Entry = std::pair<const K, V>;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<Entry> entries) {
    for (const Entry& entry : entries) Add(entry.first, entry.second);
  }
  // Walks the other map, so the copy starts without gaps.
  OrderedMap(const OrderedMap& other) {
    for (const Entry& entry : other) Add(entry.first, entry.second);
  }
  OrderedMap(OrderedMap&&) noexcept = default;
  // Taking the argument by value serves both copying and moving, and makes assigning a map to
  // itself harmless.
  OrderedMap& operator=(OrderedMap other) noexcept {
    entries_ = std::move(other.entries_);
    places_ = std::move(other.places_);
    return *this;
  }

  size_t Size() const { return places_.size(); }
  bool Empty() const { return places_.empty(); }

  template <class Key>
  V* Find(const Key& key) {
    const auto place = places_.find(key);
    return place == places_.end() ? nullptr : &entries_[place->second]->second;
  }
  template <class Key>
  const V* Find(const Key& key) const {
    return const_cast<OrderedMap*>(this)->Find(key);
  }
  template <class Key>
  bool Has(const Key& key) const {
    return Find(key) != nullptr;
  }

  // The value of the key, made when absent.
  V& operator[](const K& key) {
    V* value = Find(key);
    // Append requires an absent key, which the Find before it ensures.
    return value ? *value : Append(key, V());
  }
  void Set(const K& key, V value) {
    if (V* present = Find(key))
      *present = std::move(value);
    else
      Append(key, std::move(value));
  }
  // False, and nothing changes, when the key is there.
  bool Add(const K& key, V value) {
    if (Find(key)) return false;
    Append(key, std::move(value));
    return true;
  }
  template <class Key>
  bool Remove(const Key& key) {
    const auto place = places_.find(key);
    if (place == places_.end()) return false;
    // Held until the return, as the key passed in may be part of this very entry and is still
    // used. The value's destructor also runs only after both containers agree again.
    const std::unique_ptr<Entry> removed = std::move(entries_[place->second]);
    places_.erase(place);
    return true;
  }
  void Clear() {
    places_.clear();
    // Entries are nulled and the vector keeps its length, so a walk in progress simply runs to the
    // end.
    for (auto& entry : entries_) entry.reset();
  }

  template <class Map, class E>
  class Walk {
   public:
    // Stores an index, not a pointer, so stepping on works even after the current entry was
    // removed.
    Walk(Map* map, size_t index) : map_(map), index_(index) { SkipRemoved(); }
    E& operator*() const { return *map_->entries_[index_]; }
    E* operator->() const { return map_->entries_[index_].get(); }
    Walk& operator++() {
      ++index_;
      SkipRemoved();
      return *this;
    }
    bool operator==(std::default_sentinel_t) const { return index_ >= map_->entries_.size(); }

   private:
    void SkipRemoved() {
      while (index_ < map_->entries_.size() && !map_->entries_[index_]) ++index_;
    }
    Map* map_;
    size_t index_;
  };

  auto begin() { return Walk<OrderedMap, Entry>(this, 0); }
  auto begin() const { return Walk<const OrderedMap, const Entry>(this, 0); }
  std::default_sentinel_t end() const { return {}; }

 private:
  V& Append(const K& key, V value) {
    // With 20 slots and 9 live entries, 20 exceeds 18 and the gaps are closed; with 10 live they
    // stay. This must come before the new index is taken from the size.
    if (entries_.size() > 16 && entries_.size() > 2 * places_.size()) Compact();
    places_.emplace(key, entries_.size());
    return entries_.emplace_back(std::make_unique<Entry>(key, std::move(value)))->second;
  }
  // Shifts indices, which would make a running walk lose its place; that is why Append calls it
  // and Remove doesn't.
  void Compact() {
    std::erase(entries_, nullptr);
    for (size_t i = 0; i < entries_.size(); ++i) places_.find(entries_[i]->first)->second = i;
  }

  std::vector<std::unique_ptr<Entry>> entries_;  // null where one was removed
  std::unordered_map<K, size_t, detail::HashOf<K>, std::equal_to<>> places_;
};

}  // namespace engine
