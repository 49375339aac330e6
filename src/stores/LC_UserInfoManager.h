#pragma once

// What is known of other players.
class LC_UserInfoManager {
 public:
  static LC_UserInfoManager* Instance() {
    static LC_UserInfoManager instance;
    return &instance;
  }

  void Init() {}
};
