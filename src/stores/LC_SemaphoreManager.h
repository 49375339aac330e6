#pragma once

// Counts the changes of things, for those who look whether they changed.
class LC_SemaphoreManager {
 public:
  static LC_SemaphoreManager* Instance() {
    static LC_SemaphoreManager instance;
    return &instance;
  }

  void Init() {}
};
