#include "engine/ecs/EntityWorld.h"

#include <algorithm>

#include "engine/ecs/EntityDrawing.h"
#include "engine/scene/App.h"
#include "engine/scene/Component.h"

namespace engine {

EntityWorld::EntityWorld() {
  Add<EntityDrawing>();
  App::Current().At(App::Phase::Entities).Add(Bind<&EntityWorld::Step>(this));
}

EntityWorld::~EntityWorld() {
  for (auto system = order_.rbegin(); system != order_.rend(); ++system) {
    (*system)->Stop();
    Guarded(**system, [&] { (*system)->OnDestroyed(); });
  }
}

void EntityWorld::StopSystems() {
  for (EntitySystem* system : order_) system->Stop();
}

EntitySystem& EntityWorld::Adopt(Owned<EntitySystem> system) {
  const auto beforeDrawing = systems_.empty() ? systems_.end() : systems_.end() - 1;
  EntitySystem& added = **systems_.insert(beforeDrawing, std::move(system));
  added.world_ = this;
  added.store_ = &store_;
  Sort();
  Guarded(added, [&] { added.OnCreated(); });
  return added;
}

EntitySystem* EntityWorld::Find(std::type_index type) const {
  const auto found = std::ranges::find_if(systems_, [&](const auto& system) {
    const EntitySystem& candidate = *system;
    return type == typeid(candidate);
  });
  return found == systems_.end() ? nullptr : found->get();
}

// Again and again takes the earliest system that waits for no other.
void EntityWorld::Sort() {
  const auto names = [](const std::vector<std::type_index>& types, const EntitySystem& system) {
    return std::ranges::find(types, std::type_index(typeid(system))) != types.end();
  };
  std::vector<EntitySystem*> left, sorted;
  for (const Owned<EntitySystem>& system : systems_) left.push_back(system.get());
  while (!left.empty()) {
    const auto next = std::ranges::find_if(left, [&](const EntitySystem* system) {
      return std::ranges::none_of(left, [&](const EntitySystem* other) {
        return names(system->after_, *other) || names(other->before_, *system);
      });
    });
    if (next == left.end()) throw std::logic_error("systems wait for each other: " + left.front()->Label());
    sorted.push_back(*next);
    left.erase(next);
  }
  order_ = std::move(sorted);
}

void EntityWorld::Step() {
  for (EntitySystem* system : std::vector(order_))  // a step may add a system, or end the world
    if (IsAlive()) system->Run();
}

}  // namespace engine
