/*
 * Keeps one table of layer names and looks them up both ways.
 */
#include "engine/scene/Layers.h"

#include <algorithm>
#include <array>

namespace engine {

static std::array<std::string, Layers::count>& Names() {
  static std::array<std::string, Layers::count> names{"Default", "", "NoRays", "", "", "UI"};
  return names;
}

std::optional<int> Layers::Find(std::string_view name) {
  const auto found = std::ranges::find(Names(), name);
  // An empty name would otherwise match the first unnamed layer, at the start number 1.
  if (name.empty() || found == Names().end()) return std::nullopt;
  return static_cast<int>(found - Names().begin());
}

const std::string& Layers::Name(int layer) {
  // Throws for a layer outside 0 to 31.
  return Names().at(layer);
}

void Layers::SetName(int layer, std::string name) {
  Names().at(layer) = std::move(name);
}

}  // namespace engine
