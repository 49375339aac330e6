#pragma once

#include <cstdint>

#include "world/MapTile.h"

// The map of one server at a time: usually the player's own.
class LC_WorldManager {
 public:
  static LC_WorldManager* Instance();

  void Init() {}
  void UpdateLogic() {}

  int32_t GetMyServerID() const { return m_iMyServerID; }
  void SetMyServerID(int32_t id) { m_iMyServerID = id; }
  // The one that the player looks at.
  int32_t GetSelectServerID();
  void SetSelectServer(int32_t id) { m_iCurServerID = id; }

  MapTile m_kMapTile;

 private:
  int32_t m_iMyServerID = 0;
  int32_t m_iCurServerID = -1;
};
