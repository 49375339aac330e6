#pragma once

// The effects that are attached to things.
class RD_GfxManager {
 public:
  static RD_GfxManager* Instance() {
    static RD_GfxManager instance;
    return &instance;
  }

  void Init() {}
  void Update() {}
};
