#pragma once

// Runs the scripts.
class LC_LuaManager {
 public:
  static LC_LuaManager* Instance() {
    static LC_LuaManager instance;
    return &instance;
  }

  // The options are those of Lua's own collector control; 0 while there is no state.
  int LuaGC(int /*what*/, int /*data*/) { return 0; }
};
