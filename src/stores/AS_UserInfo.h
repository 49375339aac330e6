#pragma once

#include <cstdint>
#include <string>

#include "stores/AS_Base.h"

// Who the player is: id, name, server, city.
class AS_UserInfo : public AS_Base {
 public:
  uint64_t UserID() const { return m_ullUserID; }
  const std::string& UserName() const { return m_kUserName; }
  int32_t MainCityTileID() const { return m_iMainCityTileID; }  // -1 = none on the world map
  uint32_t ServerID() const { return m_uiServerID; }

  void ReUse() override;

  bool m_bUseChangeName = false;  // the player has chosen a name
  uint64_t m_ullUserID = 0;
  std::string m_kUserName;
  int32_t m_iMainCityTileID = -1;
  uint32_t m_uiServerID = 0;
};
