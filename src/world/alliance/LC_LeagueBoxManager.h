#pragma once

#include "engine/core/Singletons.h"
#include "engine/scene/Transform.h"

// The treasure boxes of the alliance.
class LC_LeagueBoxManager {
 public:
  static LC_LeagueBoxManager* Instance() { return engine::PerGame<LC_LeagueBoxManager>(); }

  void Init() {}
  // Shows the player's boxes in the city as the store holds them.
  void RefreshBoxData() {}
  void SetModelParent(engine::Transform* t) { m_kModelParent = t; }

 private:
  engine::Ref<engine::Transform> m_kModelParent;  // of the boxes in the city
};
