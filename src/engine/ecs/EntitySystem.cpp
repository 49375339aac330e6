/*
 * Runs one step of a system and keeps its selections up to date. Run refreshes the selections
 * first, since their content decides whether the system starts, steps or stops; deferred commands
 * follow the step.
 */
#include "engine/ecs/EntitySystem.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>

#include "engine/scene/Component.h"

namespace engine {

std::string EntitySystem::Label() const {
  const std::unique_ptr<char, decltype(&std::free)> name(
      abi::__cxa_demangle(typeid(*this).name(), nullptr, nullptr, nullptr), &std::free);
  return name ? name.get() : typeid(*this).name();
}

void EntitySystem::DestroyLater(Entity entity) {
  Later([this, entity] { store_->Destroy(entity); });
}

void EntitySystem::Run() {
  if (!enabled_) return Stop();
  for (SelectionBase* selection : selections_) selection->Refresh();
  // The first test matters because all_of is true for an empty list, which would stop a system
  // without selections.
  if (!selections_.empty() && std::ranges::all_of(selections_, &SelectionBase::Empty)) return Stop();
  if (!std::exchange(isRunning_, true)) Guarded(*this, [this] { OnStarted(); });
  Guarded(*this, [this] { OnStep(); });
  // The list is emptied before it runs, so a command that asks for another one puts it off to the
  // next step.
  for (const std::function<void()>& command : std::exchange(commands_, {})) Guarded(*this, command);
}

void EntitySystem::Stop() {
  if (std::exchange(isRunning_, false)) Guarded(*this, [this] { OnStopped(); });
}

SelectionBase::SelectionBase(EntitySystem* system, const RecordKinds& kinds)
    : system_(system), kinds_(kinds) {
  system->selections_.push_back(this);
}

void SelectionBase::Refresh() {
  if (IsCurrent()) return;
  if (Store().MayHaveChanged(kinds_, revision_)) entities_ = Store().Select(kinds_);
  // Noted even if the entities stayed the same, so that loops can skip their check of each entity.
  revision_ = Store().Revision();
}

}  // namespace engine
