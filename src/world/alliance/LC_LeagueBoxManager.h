#pragma once

#include "engine/core/Singletons.h"

// The treasure boxes of the alliance.
class LC_LeagueBoxManager {
 public:
  static LC_LeagueBoxManager* Instance() { return engine::PerGame<LC_LeagueBoxManager>(); }

  void Init() {}
  // Shows the player's boxes in the city as the store holds them.
  void RefreshBoxData() {}
};
