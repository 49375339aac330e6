/*
 * Runs the hooks of behaviours from one shared list per kind of step. A behaviour waits in the
 * Started list first, and its start moves it to those of Fixed, Step and Late that it isn't idle
 * for. Newcomers gather apart until the next Run merges them in, and a leaver's place is blanked,
 * not removed, so hooks may join or leave during a pass.
 */
#include "engine/scene/Steps.h"

#include <algorithm>

#include "engine/scene/Behaviour.h"

namespace engine {

// Flipping the sign bit makes signed priorities sort as unsigned: -1 becomes 0x7FFFFFFF, below 0
// at 0x80000000. The instance id in the low half breaks ties.
static uint64_t OrderOf(const Behaviour& behaviour) {
  const auto priority = static_cast<uint32_t>(behaviour.Priority()) ^ 0x80000000u;
  return uint64_t{priority} << 32 | static_cast<uint32_t>(behaviour.InstanceId());
}

Steps& Steps::Current() {
  static Steps steps;
  return steps;
}

void Steps::Join(Behaviour& behaviour) {
  if (!behaviour.isStarted_) return Join(behaviour, Started);
  for (const Kind kind : {Fixed, Step, Late})
    if (!(behaviour.idle_ & 1 << kind)) Join(behaviour, kind);
}

void Steps::Join(Behaviour& behaviour, Kind kind) {
  lists_[kind].joining.push_back({OrderOf(behaviour), &behaviour});
}

void Steps::Leave(Behaviour& behaviour) {
  if (!behaviour.isStarted_) return Leave(behaviour, Started);
  for (const Kind kind : {Fixed, Step, Late})
    if (!(behaviour.idle_ & 1 << kind)) Leave(behaviour, kind);
}

// Finds the place by binary search, so the priority must still be the one it joined with. A
// behaviour not found there can only be among those joining.
void Steps::Leave(Behaviour& behaviour, Kind kind) {
  List& list = lists_[kind];
  const auto place = std::ranges::lower_bound(list.places, OrderOf(behaviour), {}, &Place::order);
  if (place != list.places.end() && place->behaviour == &behaviour)
    place->behaviour = nullptr;
  else
    std::erase_if(list.joining, [&](const Place& each) { return each.behaviour == &behaviour; });
}

void Steps::Settle(List& list) {
  std::erase_if(list.places, [](const Place& place) { return !place.behaviour; });
  if (list.joining.empty()) return;
  std::ranges::sort(list.joining, {}, &Place::order);
  const auto middle = static_cast<std::ptrdiff_t>(list.places.size());
  list.places.insert(list.places.end(), list.joining.begin(), list.joining.end());
  std::ranges::inplace_merge(list.places, list.places.begin() + middle, {}, &Place::order);
  list.joining.clear();
}

void Steps::Run(Kind kind) {
  Settle(lists_[kind]);
  const std::vector<Place>& places = lists_[kind].places;  // keeps its size until the next pass
  // After a throw the outer loop resumes just past the behaviour that threw.
  for (size_t i = 0; i < places.size(); ++i) {
    const Behaviour* current = nullptr;
    try {
      for (; i < places.size(); ++i) {
        Behaviour* behaviour = places[i].behaviour;
        if (!behaviour) continue;
        current = behaviour;
        switch (kind) {
          case Started:
            // The lists are updated before the hook, so a throw in OnStarted doesn't start it
            // twice, and a Leave from within finds the lists just joined.
            Leave(*behaviour, Started);
            behaviour->isStarted_ = true;
            Join(*behaviour);
            behaviour->OnStarted();
            break;
          case Fixed:
            behaviour->OnFixedStep();
            break;
          case Step:
            behaviour->OnStep();
            break;
          case Late:
            behaviour->OnLateStep();
            break;
          case kinds:
            break;
        }
      }
    } catch (const std::exception& error) {
      ReportError(*current, error);
    }
  }
}

}  // namespace engine
