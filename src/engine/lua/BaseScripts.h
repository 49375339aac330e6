#pragma once

#include <string_view>

namespace engine {

// The scripts of base/, put into the program by the build, in the order in which they run.
struct BaseScript {
  const char* name;
  std::string_view text;
};
extern const BaseScript baseScripts[5];

}  // namespace engine
