#pragma once

#include "engine/core/Singletons.h"
#include "engine/graphics/Shader.h"

// Feeds the values that all shaders share.
class RD_ShaderManager {
 public:
  static RD_ShaderManager* Instance() { return engine::PerGame<RD_ShaderManager>(); }

  void Init() {}
  void UpdateLogic(double fProcessTime) {
    // Shaders have only floats. Their waves go on where the time starts over.
    constexpr double most = 2000 * std::numbers::pi;
    engine::Shader::SetGlobalNumber("g_fProcessTime", static_cast<float>(std::fmod(fProcessTime, most)));
  }
};
