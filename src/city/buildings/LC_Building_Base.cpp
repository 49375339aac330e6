#include "city/buildings/LC_Building_Base.h"

#include "engine/core/Class.h"
#include "render/audio/AD_AudioManager.h"

void LC_Building_Base::PlayUpgradNow() {
  AD_AudioManager::Instance()->PlaySFX(246);
}

void Describe(engine::Class<LC_Building_Base>& type) {
  using T = LC_Building_Base;
  type.Base<engine::Behaviour>().Scriptable().Field<&T::m_iBuildingID>().Method<&T::PlayUpgradNow>();
}
