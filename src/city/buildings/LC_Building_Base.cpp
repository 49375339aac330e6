#include "city/buildings/LC_Building_Base.h"

#include "render/audio/AD_AudioManager.h"

void LC_Building_Base::PlayUpgradNow() {
  AD_AudioManager::Instance()->PlaySFX(246);
}
