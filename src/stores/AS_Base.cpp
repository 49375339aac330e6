#include "stores/AS_Base.h"

#include "net/NW_HandlerManager.h"

bool AS_Base::NeedUpdate(int32_t version, int32_t& held) {
  if (NW_HandlerManager::m_bResetAssetVersion) held = 0;
  if (static_cast<uint32_t>(version) >= 2 && held > version) return false;
  held = version;
  return true;
}
