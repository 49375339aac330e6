#pragma once

#include <optional>

#include "render/animation/RD_AnimationData.h"
#include "render/audio/AD_AudioManager.h"
#include "render/effects/RD_GfxManager.h"

// What happens at a fixed time of an animation, once in each pass.
struct RD_Animation_Event_Base : RD_AnimationDataComposite {
  virtual void Init() {}

  bool m_bIsTrigger = false;  // it has fired
  int32_t m_iEventID = 0;
  float m_fTriggerStartTime = 0;  // seconds into the pass
  float m_fTriggerLength = 1;
};
void Describe(engine::Class<RD_Animation_Event_Base>& type);

// Starts an effect. Its curves place it once, at the moment it starts.
struct RD_Animation_Event_AttachGFX : RD_Animation_Event_Base {
  void Init() override { m_kChannels = RD_AnimationChannels(m_kAnimationDataList_1D); }

  std::optional<RD_GfxManager::RD_GfxAttachedConfig> m_kAttachedConfig =
      RD_GfxManager::RD_GfxAttachedConfig();
  std::vector<RD_AnimationChannels::Curve> m_kAnimationDataList_1D;
  RD_AnimationChannels m_kChannels;
  int32_t m_iGfxID = 0;  // of RD_GfxManager; below 1 there is none
};
void Describe(engine::Class<RD_Animation_Event_AttachGFX>& type);

// Plays a sound where the model stands.
struct RD_Animation_Event_AttachAudio : RD_Animation_Event_Base {
  std::string m_kAudioResName;
  AD_AudioManager::AudioChannelType m_eAudioChannelType = AD_AudioManager::AudioChannelType::ACT_SFX;
  bool m_bBind = false;
  int32_t m_iMaxPlayingCount = 3;
  float m_fVolume = 1;
  int32_t m_iLoopCount = 1;
};
void Describe(engine::Class<RD_Animation_Event_AttachAudio>& type);
