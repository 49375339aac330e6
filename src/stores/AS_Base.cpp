#include "stores/AS_Base.h"

#include "net/NW_HandlerManager.h"

bool AS_Base::NeedUpdate(int32_t version) {
  if (NW_HandlerManager::m_bResetAssetVersion) m_iVersion = 0;
  if (static_cast<uint32_t>(version) >= 2 && m_iVersion > version) return false;
  m_iVersion = version;
  return true;
}
