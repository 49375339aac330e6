#pragma once

// The treasure boxes of the alliance.
class LC_LeagueBoxManager {
 public:
  static LC_LeagueBoxManager* Instance() {
    static LC_LeagueBoxManager instance;
    return &instance;
  }

  void Init() {}
  // Shows the player's boxes in the city as the store holds them.
  void RefreshBoxData() {}
};
