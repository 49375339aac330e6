#pragma once

#include <array>
#include <cstdint>
#include <vector>

namespace engine {

class Behaviour;

// The behaviours that take part in the frames, by kind of step.
class Steps {
 public:
  enum Kind { Started, Fixed, Step, Late, kinds };

  static Steps& Current();

  void Join(Behaviour& behaviour);
  void Leave(Behaviour& behaviour);
  void Leave(Behaviour& behaviour, Kind kind);

  // Steps everybody who had joined when the pass began, by priority and order of creation.
  void Run(Kind kind);

 private:
  struct Place {
    uint64_t order;
    Behaviour* behaviour;  // null where one has left
  };
  struct List {
    std::vector<Place> places;   // in order
    std::vector<Place> joining;  // from the next pass on
  };

  void Join(Behaviour& behaviour, Kind kind);
  static void Settle(List& list);

  std::array<List, kinds> lists_;
};

}  // namespace engine
