#pragma once

// What all shaders share.
class RD_ShaderManager {
 public:
  static RD_ShaderManager* Instance() {
    static RD_ShaderManager instance;
    return &instance;
  }

  void UpdateLogic(float fProcessTime) { g_fProcessTime = fProcessTime; }

  float g_fProcessTime = 0;  // what moves by itself goes by it
};
