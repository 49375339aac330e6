#include "world/LC_WorldManager.h"

LC_WorldManager* LC_WorldManager::Instance() {
  static LC_WorldManager instance;
  return &instance;
}

int32_t LC_WorldManager::GetSelectServerID() {
  if (m_iCurServerID <= 0) m_iCurServerID = m_iMyServerID;
  return m_iCurServerID;
}
