#pragma once

#include <array>
#include <bitset>
#include <cstdint>
#include <memory>
#include <stdexcept>
#include <vector>

namespace engine {

// One of thousands of light things that are only their records. A stale one is recognised by its version.
struct Entity {
  uint32_t index = 0;
  uint32_t version = 0;  // 0: none

  explicit operator bool() const { return version != 0; }
  bool operator==(const Entity&) const = default;
};

namespace detail {

inline constexpr size_t maxRecordKinds = 128;
size_t NextRecordKind();

template <class R>
size_t RecordKind() {
  static const size_t kind = NextRecordKind();
  return kind;
}

class ColumnBase {
 public:
  virtual ~ColumnBase() = default;
  virtual void Reset(uint32_t index) = 0;  // to a default record, making room for it
};

// The records of one kind, by the entity's index. In pages, so that a record never moves.
template <class R>
class Column : public ColumnBase {
 public:
  static std::unique_ptr<ColumnBase> New() { return std::make_unique<Column>(); }

  R& operator[](uint32_t index) { return (*pages_[index / pageSize])[index % pageSize]; }
  void Reset(uint32_t index) override {
    while (pages_.size() <= index / pageSize) pages_.push_back(std::make_unique<Page>());
    (*this)[index] = R{};
  }

 private:
  static constexpr uint32_t pageSize = 1024;
  using Page = std::array<R, pageSize>;
  std::vector<std::unique_ptr<Page>> pages_;
};

}  // namespace detail

using RecordKinds = std::bitset<detail::maxRecordKinds>;

template <class... R>
RecordKinds KindsOf() {
  RecordKinds kinds;
  (kinds.set(detail::RecordKind<std::remove_const_t<R>>()), ...);
  return kinds;
}

// The kinds of records that a new entity has: Archetype::Of<Position, Health, Unit_Filter>().
class Archetype {
 public:
  template <class... R>
  static Archetype Of() {
    Archetype archetype;
    archetype.kinds_ = {Kind{detail::RecordKind<R>(), &detail::Column<R>::New}...};
    return archetype;
  }

 private:
  friend class EntityStore;
  struct Kind {
    size_t number;
    std::unique_ptr<detail::ColumnBase> (*newColumn)();
  };
  std::vector<Kind> kinds_;
};

class MissingRecord : public std::runtime_error {
 public:
  MissingRecord() : std::runtime_error("an entity is gone or lacks the record asked for") {}
};

// Entities and their records: plain structs, empty ones as tags. A reference to a record stays good while its
// entity has it. Jobs may read and write records; only the main thread creates, destroys, adds and removes.
class EntityStore {
 public:
  // Each record is R{}.
  Entity Create(const Archetype& archetype = {});
  // Nothing happens for one that is gone.
  void Destroy(Entity entity);
  void DestroyAll();
  bool Exists(Entity entity) const {
    return entity && entity.index < slots_.size() && slots_[entity.index].version == entity.version;
  }
  size_t Count() const { return slots_.size() - free_.size(); }

  // Replaces the record where the entity has one already.
  template <class R>
  R& Add(Entity entity, R record = {}) {
    Attach(entity, {detail::RecordKind<R>(), &detail::Column<R>::New});
    NoteChange(slots_[entity.index].kinds);
    return ColumnOf<R>()[entity.index] = std::move(record);
  }
  template <class R>
  void Remove(Entity entity) {
    if (!Has<R>(entity)) return;
    NoteChange(slots_[entity.index].kinds);
    Detach(entity, detail::RecordKind<R>());
  }

  template <class R>
  bool Has(Entity entity) const {
    return Exists(entity) && slots_[entity.index].kinds[detail::RecordKind<R>()];
  }
  bool HasAll(Entity entity, const RecordKinds& kinds) const {
    return Exists(entity) && (slots_[entity.index].kinds & kinds) == kinds;
  }
  // Null when the entity is gone or has no such record.
  template <class R>
  R* Find(Entity entity) const {
    return Has<R>(entity) ? &ColumnOf<R>()[entity.index] : nullptr;
  }
  // These two throw MissingRecord.
  template <class R>
  R& Get(Entity entity) const {
    if (!Has<R>(entity)) throw MissingRecord();
    return ColumnOf<R>()[entity.index];
  }
  template <class R>
  void Set(Entity entity, R record) const {
    Get<R>(entity) = std::move(record);
  }

  // Those that have all these kinds, in the order of their creation.
  std::vector<Entity> Select(const RecordKinds& kinds) const;
  // Changes whenever Select may answer differently.
  uint64_t Revision() const { return revision_; }
  // False when it answers for these kinds as it did at that revision.
  bool MayHaveChanged(const RecordKinds& kinds, uint64_t revision) const;

 private:
  template <class... R>
  friend class Selection;

  struct Slot {
    uint32_t version = 1;
    RecordKinds kinds;
  };

  // Only for a kind that some entity has had.
  template <class R>
  detail::Column<R>& ColumnOf() const {
    return static_cast<detail::Column<R>&>(*columns_[detail::RecordKind<R>()]);
  }
  void Attach(Entity entity, const Archetype::Kind& kind);
  void Detach(Entity entity, size_t kind);
  void NoteChange(const RecordKinds& kinds);

  std::vector<Slot> slots_;
  std::vector<uint32_t> free_;
  std::vector<Entity> created_;  // in order; may still hold destroyed ones
  std::array<std::unique_ptr<detail::ColumnBase>, detail::maxRecordKinds> columns_;
  uint64_t revision_ = 1;
  // When an entity with that kind last gained or lost any record.
  std::array<uint64_t, detail::maxRecordKinds> revisionOfKind_{};
};

}  // namespace engine
