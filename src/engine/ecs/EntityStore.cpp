/*
 * Keeps entities as numbered slots with a version and a set of record kinds, while the records lie
 * in one column per kind. Destroyed slots are used again under a new version, which makes old
 * handles stale. Each change to an entity's kinds raises a revision, by which selections learn
 * cheaply whether they must be gathered again.
 */
#include "engine/ecs/EntityStore.h"

#include <atomic>

namespace engine {

size_t detail::NextRecordKind() {
  // Atomic because two record types may get their numbers on different threads.
  static std::atomic<size_t> next{0};
  const size_t kind = next++;
  if (kind >= maxRecordKinds) throw std::length_error("too many kinds of records for entities");
  return kind;
}

Entity EntityStore::Create(const Archetype& archetype) {
  // Destroyed entities stay in the list until they outnumber the living: with 3 alive, a seventh
  // entry sets off the sweep. The order of creation survives it.
  if (created_.size() > 2 * Count()) std::erase_if(created_, [this](Entity old) { return !Exists(old); });
  if (free_.empty()) {
    free_.push_back(static_cast<uint32_t>(slots_.size()));
    slots_.emplace_back();
  }
  const Entity entity{free_.back(), slots_[free_.back()].version};
  free_.pop_back();
  created_.push_back(entity);
  for (const Archetype::Kind& kind : archetype.kinds_) Attach(entity, kind);
  NoteChange(slots_[entity.index].kinds);
  return entity;
}

void EntityStore::Destroy(Entity entity) {
  if (!Exists(entity)) return;
  Slot& slot = slots_[entity.index];
  // This has to come before the kinds are cleared, or no selection would notice the loss.
  NoteChange(slot.kinds);
  for (size_t kind = 0; slot.kinds.any(); ++kind)
    if (slot.kinds[kind]) Detach(entity, kind);
  // After an overflow the version skips 0, which means no entity.
  if (++slot.version == 0) slot.version = 1;
  free_.push_back(entity.index);
}

void EntityStore::DestroyAll() {
  for (const Entity entity : created_) Destroy(entity);
  created_.clear();
}

std::vector<Entity> EntityStore::Select(const RecordKinds& kinds) const {
  std::vector<Entity> selected;
  for (const Entity entity : created_)
    if (HasAll(entity, kinds)) selected.push_back(entity);
  return selected;
}

void EntityStore::Attach(Entity entity, const Archetype::Kind& kind) {
  if (!Exists(entity)) throw MissingRecord();
  RecordKinds& kinds = slots_[entity.index].kinds;
  if (kinds[kind.number]) return;
  std::unique_ptr<detail::ColumnBase>& column = columns_[kind.number];
  if (!column) column = kind.newColumn();
  column->Reset(entity.index);
  kinds.set(kind.number);
}

void EntityStore::Detach(Entity entity, size_t kind) {
  columns_[kind]->Reset(entity.index);  // lets go of the assets that the record holds
  slots_[entity.index].kinds.reset(kind);
}

void EntityStore::NoteChange(const RecordKinds& kinds) {
  ++revision_;
  for (size_t kind = 0; kind < kinds.size(); ++kind)
    if (kinds[kind]) revisionOfKind_[kind] = revision_;
}

// An entity that has joined or left a selection had all its kinds at that moment.
bool EntityStore::MayHaveChanged(const RecordKinds& kinds, uint64_t revision) const {
  // If one kind was last noted at 9 and the other at 6, a selection of both made at 7 still holds:
  // an entity with both would have marked both.
  for (size_t kind = 0; kind < kinds.size(); ++kind)
    if (kinds[kind] && revisionOfKind_[kind] <= revision) return false;
  return true;
}

}  // namespace engine
