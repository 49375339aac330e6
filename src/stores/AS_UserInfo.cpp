/*
 * Puts the player's identity back to its unset values.
 */
#include "stores/AS_UserInfo.h"

void AS_UserInfo::ReUse() {
  m_ullUserID = 0;
  m_kUserName.clear();
  m_iMainCityTileID = -1;
  m_uiServerID = 0;
  m_bUseChangeName = false;
}
