#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// The 32 layers of scene objects by name. The engine names those that it treats in a way of their own; the
// program names others at its start.
class Layers {
 public:
  static constexpr int count = 32;

  static std::optional<int> Find(std::string_view name);
  // Empty for one without a name.
  static const std::string& Name(int layer);
  static void SetName(int layer, std::string name);
};

}  // namespace engine
