#pragma once

#include <functional>
#include <tuple>
#include <vector>

#include "engine/core/Object.h"
#include "engine/ecs/EntityStore.h"
#include "engine/ecs/JobQueue.h"

namespace engine {

class EntityWorld;
class SelectionBase;

// Works on the entities of its selections once a frame, as long as one of them holds any; without selections,
// always:
//
//   class MoveSystem : public engine::EntitySystem {
//     void OnStep() override {
//       const float seconds = engine::Clock::Delta();
//       units_.InParallel([=](Entity, Position& position, const Speed& speed) { ... });
//     }
//     engine::Selection<Position, const Speed, Unit_Filter> units_{this};   // tags are not passed on
//   };
class EntitySystem : public Object {
 public:
  EntityWorld& World() const { return *world_; }
  EntityStore& Entities() const { return *store_; }

  // One that is disabled is stopped and not stepped.
  bool Enabled() const { return enabled_; }
  void SetEnabled(bool enabled) { enabled_ = enabled; }

  std::string Label() const override;

 protected:
  // When this step ends, in the order of asking. For the main thread.
  void Later(std::function<void()> command) { commands_.push_back(std::move(command)); }
  void DestroyLater(Entity entity);

 private:
  friend class EntityWorld;
  friend class SelectionBase;

  virtual void OnCreated() {}
  virtual void OnStarted() {}  // before the first step after a time without any
  virtual void OnStep() = 0;
  virtual void OnStopped() {}  // when there is no more to do, and before the end
  virtual void OnDestroyed() {}

  void Run();
  void Stop();

  EntityWorld* world_ = nullptr;
  EntityStore* store_ = nullptr;
  std::vector<SelectionBase*> selections_;
  std::vector<std::function<void()>> commands_;
  bool enabled_ = true;
  bool isRunning_ = false;
};

// The entities that had certain kinds of records when the step of its system began, in order of creation.
class SelectionBase {
 public:
  SelectionBase(const SelectionBase&) = delete;
  SelectionBase& operator=(const SelectionBase&) = delete;

  size_t Size() const { return entities_.size(); }
  bool Empty() const { return entities_.empty(); }
  Entity operator[](size_t at) const { return entities_[at]; }
  auto begin() const { return entities_.begin(); }
  auto end() const { return entities_.end(); }

  // For use outside the system's step. Not within a loop over it.
  void Refresh();

 protected:
  SelectionBase(EntitySystem* system, const RecordKinds& kinds);

  const EntityStore& Store() const { return system_->Entities(); }
  // False once any entity has come, gone or changed its kinds since the last refresh.
  bool IsCurrent() const { return revision_ == Store().Revision(); }
  const RecordKinds& Kinds() const { return kinds_; }

 private:
  EntitySystem* system_;
  RecordKinds kinds_;
  std::vector<Entity> entities_;
  uint64_t revision_ = 0;
};

// A member of a system. Its loops call a function with the entity and those of its records that aren't empty
// tags; they pass over an entity that has gone meanwhile.
template <class... R>
class Selection : public SelectionBase {
 public:
  explicit Selection(EntitySystem* system) : SelectionBase(system, KindsOf<R...>()) {}

  template <class F>
  void ForEach(F function) const {
    Loop(0, Size(), function);
  }
  // As a job on the shared workers; it has ended when this returns. The function writes only the records of
  // its own entity, reads no record that it writes for another, and touches no scene object.
  template <class F>
  void InParallel(const F& function) const {
    detail::RunBatches(Size(), [&](size_t begin, size_t end) { Loop(begin, end, function); });
  }

 private:
  template <class Record>
  static auto Argument(detail::Column<std::remove_const_t<Record>>& column, Entity entity) {
    if constexpr (std::is_empty_v<Record>)
      return std::tuple<>();
    else
      return std::tuple<Record&>(column[entity.index]);
  }

  template <class F>
  void Loop(size_t begin, size_t end, F& function) const {
    if (begin == end) return;
    const EntityStore& store = Store();
    [&](auto&... columns) {
      for (size_t at = begin; at < end; ++at) {
        const Entity entity = (*this)[at];
        if (IsCurrent() || store.HasAll(entity, Kinds()))
          std::apply(function, std::tuple_cat(std::tuple(entity), Argument<R>(columns, entity)...));
      }
    }(store.ColumnOf<std::remove_const_t<R>>()...);
  }
};

}  // namespace engine
