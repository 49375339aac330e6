#pragma once

#include "engine/graphics/ScreenEffects.h"
#include "engine/scene/Behaviour.h"

// Takes a camera's screen effects away on devices of low quality.
class RD_ScreenEffectSetting : public engine::Behaviour {
 public:
  engine::Ref<engine::ScreenEffects> postLayer, postVolume;

 private:
  void OnStarted() override;
};
void Describe(engine::Class<RD_ScreenEffectSetting>& type);
