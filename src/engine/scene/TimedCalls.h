#pragma once

#include <string>
#include <string_view>

namespace engine {

class Behaviour;

// The calls that behaviours have asked for; see Behaviour::CallLater.
class TimedCalls {
 public:
  static void Add(Behaviour& behaviour, std::string operation, float seconds, float period);
  static void Cancel(const Behaviour& behaviour, std::string_view operation);
  static bool IsPending(const Behaviour& behaviour, std::string_view operation);

  // Each at most once a frame; the frame loop calls it.
  static void RunDue();
};

}  // namespace engine
