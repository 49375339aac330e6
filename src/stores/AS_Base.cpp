/*
 * Takes a store's part out of an answer and tells the listeners only when something was taken.
 */
#include "stores/AS_Base.h"

#include "engine/core/Class.h"
#include "net/NW_HandlerManager.h"

bool AS_Base::ParseResponData(const NW_DataForm& form) {
  if (!_takeAnswer(form)) return false;
  _notify();
  return true;
}

bool AS_Base::NeedUpdate(int32_t version, int32_t& held) {
  if (NW_HandlerManager::m_bResetAssetVersion) held = 0;
  // Versions 0 and 1 always pass: with 5 held, 4 is refused, but 1 is taken and then held.
  if (static_cast<uint32_t>(version) >= 2 && held > version) return false;
  held = version;
  return true;
}

void Describe(engine::Class<AS_Base>& type) {
  using T = AS_Base;
  type.Scriptable()
      .New<>()
      .Method<&T::ReUse>()
      .Method<&T::ParseResponData>()
      .Method<&T::AddNotify>()
      .Method<&T::RemoveNotify>();
}
