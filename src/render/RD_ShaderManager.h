#pragma once

#include "engine/core/Singletons.h"
#include "engine/graphics/Shader.h"

// Feeds the values that all shaders share.
class RD_ShaderManager {
 public:
  static RD_ShaderManager* Instance() { return engine::PerGame<RD_ShaderManager>(); }

  void Init() {}
  void UpdateLogic(float fProcessTime) { engine::Shader::SetGlobalNumber("g_fProcessTime", fProcessTime); }
};
