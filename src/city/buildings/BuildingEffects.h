#pragma once

#include <string>
#include <string_view>

#include "engine/core/Object.h"

namespace engine {
class Transform;
}
class RD_Gfx;

// The effects on the ground under buildings and statues. The tables know them by names such as "MoveEffect".
struct BuildingEffects {
  // Empty for an unknown name.
  static std::string_view ResourceOf(std::string_view name);

  // With a play time of 0 it stays until it is released. Null when the pool has no such effect.
  static engine::Ref<RD_Gfx> Play(const std::string& resource, engine::Transform* node, float scale,
                                  float playTime);
  // Gives it back, if there is one, and forgets it.
  static void Release(engine::Ref<RD_Gfx>& effect);
};
