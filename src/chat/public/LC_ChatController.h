#pragma once

// The public chat.
class LC_ChatController {
 public:
  static LC_ChatController* Instance() {
    static LC_ChatController instance;
    return &instance;
  }

  void Init() {}
  void UpdateLogic(float /*fProcessTime*/) {}
};
