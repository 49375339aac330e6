#pragma once

// The services of the platform: accounts, pushed messages, attribution.
class LC_SdkManager {
 public:
  static LC_SdkManager* Instance() {
    static LC_SdkManager instance;
    return &instance;
  }

  void Init() {}
};
