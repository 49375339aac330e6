/*
 * Owns the systems of a store and steps them in the Entities phase of the App. The drawing is
 * added first and stays last, so it shows what the other systems did in the same frame. The
 * destructor stops the systems in reverse order while the store still exists.
 */
#include "engine/ecs/EntityWorld.h"

#include <algorithm>
#include <ranges>

#include "engine/ecs/EntityDrawing.h"
#include "engine/scene/App.h"
#include "engine/scene/Component.h"

namespace engine {

EntityWorld::EntityWorld() {
  Add<EntityDrawing>();
  App::Current().At(App::Phase::Entities).Add(Bind<&EntityWorld::Step>(this));
}

EntityWorld::~EntityWorld() {
  for (const Owned<EntitySystem>& system : std::views::reverse(systems_)) {
    system->Stop();
    Guarded(*system, [&] { system->OnDestroyed(); });
  }
}

void EntityWorld::StopSystems() {
  for (const Owned<EntitySystem>& system : systems_) system->Stop();
}

EntitySystem& EntityWorld::Adopt(Owned<EntitySystem> system) {
  // From [drawing], adding A and then B gives [A, drawing] and [A, B, drawing].
  const auto beforeDrawing = systems_.empty() ? systems_.end() : systems_.end() - 1;
  EntitySystem& added = **systems_.insert(beforeDrawing, std::move(system));
  // Both pointers are null while a system is constructed, so OnCreated is the first place where it
  // can use its world and entities.
  added.world_ = this;
  added.store_ = &store_;
  Guarded(added, [&] { added.OnCreated(); });
  return added;
}

EntitySystem* EntityWorld::Find(std::type_index type) const {
  const auto found = std::ranges::find_if(systems_, [&](const auto& system) {
    const EntitySystem& candidate = *system;
    // Compares the exact type, so a system is not found by its base class.
    return type == typeid(candidate);
  });
  return found == systems_.end() ? nullptr : found->get();
}

void EntityWorld::Step() {
  std::vector<EntitySystem*> systems;  // a step may add a system, or end the world
  for (const Owned<EntitySystem>& system : systems_) systems.push_back(system.get());
  for (EntitySystem* system : systems)
    if (IsAlive()) system->Run();
}

}  // namespace engine
