#pragma once

// The platform accounts with which a player signs in.
class LC_AccountController {
 public:
  static LC_AccountController* Instance() {
    static LC_AccountController instance;
    return &instance;
  }

  void Init() {}
  void SignOutAll();
};
