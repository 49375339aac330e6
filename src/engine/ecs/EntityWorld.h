#pragma once

#include <typeindex>
#include <vector>

#include "engine/ecs/EntitySystem.h"

namespace engine {

// A store of entities with the systems that work on it. While it lives they step in each frame of the
// running App, after the behaviours, in the order in which they were added.
class EntityWorld : public Object {
 public:
  EntityWorld();
  ~EntityWorld() override;

  EntityStore& Entities() { return store_; }

  template <class S>
  S& Add() {
    return static_cast<S&>(Adopt(Make<S>()));
  }
  // Null when it was never added.
  template <class S>
  Ref<S> Get() const {
    return static_cast<S*>(Find(typeid(S)));
  }

  // As when they have nothing to do: those that have, start anew with their next step.
  void StopSystems();

 private:
  EntitySystem& Adopt(Owned<EntitySystem> system);
  EntitySystem* Find(std::type_index type) const;
  void Step();

  EntityStore store_;
  std::vector<Owned<EntitySystem>> systems_;  // as they step; the drawing is the last
};

}  // namespace engine
