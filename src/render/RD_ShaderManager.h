#pragma once

#include "engine/core/Singletons.h"

// What all shaders share.
class RD_ShaderManager {
 public:
  static RD_ShaderManager* Instance() { return engine::PerGame<RD_ShaderManager>(); }

  void UpdateLogic(float fProcessTime) { g_fProcessTime = fProcessTime; }

  float g_fProcessTime = 0;  // what moves by itself goes by it
};
