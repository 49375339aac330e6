#pragma once

#include <vector>

#include "engine/ecs/EntitySystem.h"

namespace engine {

// A store of entities with the systems that work on it. While it lives they step in each frame of the
// running App, after the behaviours.
class EntityWorld : public Object {
 public:
  EntityWorld();
  ~EntityWorld() override;

  EntityStore& Entities() { return store_; }

  // Systems whose declared orders form a circle throw std::logic_error.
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
  void Sort();
  void Step();

  EntityStore store_;
  std::vector<Owned<EntitySystem>> systems_;  // as they were added, and then the drawing
  std::vector<EntitySystem*> order_;          // as they step
};

}  // namespace engine
