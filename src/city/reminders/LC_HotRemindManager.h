#pragma once

// The red dots and counts on buttons.
class LC_HotRemindManager {
 public:
  static LC_HotRemindManager* Instance() {
    static LC_HotRemindManager instance;
    return &instance;
  }

  void Init() {}
};
