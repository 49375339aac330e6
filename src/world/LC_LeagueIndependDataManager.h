#pragma once

// Messages, requests for help and the status log of the alliance.
class LC_LeagueIndependDataManager {
 public:
  static LC_LeagueIndependDataManager* Instance() {
    static LC_LeagueIndependDataManager instance;
    return &instance;
  }

  void Init() {}
  void UpdateLogic(float /*fProcessTime*/) {}
};
