/*
 * Looks at the quality once, when it starts. On low quality it destroys both effects, where set,
 * and then itself; otherwise it leaves everything as it is.
 */
#include "render/RD_ScreenEffectSetting.h"

#include "app/device/UT_PerformanceSettings.h"
#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"

void RD_ScreenEffectSetting::OnStarted() {
  if (UT_PerformanceSettings::Instance()->CurrentQuality() != UT_Helper::LOW_QUALITY) return;
  if (postLayer) engine::Destroy(postLayer);
  if (postVolume) engine::Destroy(postVolume);
  engine::Destroy(this);
}

void Describe(engine::Class<RD_ScreenEffectSetting>& type) {
  using T = RD_ScreenEffectSetting;
  type.Base<engine::Behaviour>().Field<&T::postLayer>().Field<&T::postVolume>();
}
