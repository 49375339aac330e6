#pragma once

#include <string>
#include <vector>

#include "render/audio/AD_AudioManager.h"

class AD_AudioClip;

// The sounds of one kind that are playing. It refuses more when it is full, or when iMaxCount of that name
// are playing.
class AD_AudioChannel {
 public:
  explicit AD_AudioChannel(AD_AudioManager::AudioChannelType eType) : m_Type(eType) {}

  // The clip's id, or -1 when it was refused, as it is while the channel is muted.
  int32_t PlaySFX(const std::string& kName, float fVolume, int32_t iLoop, int32_t iMaxCount,
                  float fFadeOutTime, float fFadeInTime);
  // Starts silently while the channel is muted.
  void PlayBGM(const std::string& kName, float fVolume, int32_t iLoop, int32_t iMaxCount, float fFadeOutTime,
               float fFadeInTime);
  // Silent when the player has switched the sound effects off; muting the channel doesn't count.
  void Play3D(const std::string& kName, float fVolume, int32_t iLoop, int32_t iMaxCount, float fFadeTime,
              engine::Transform* kFollow, const engine::Vector3& kPosition, float fMinDistance,
              float fMaxDistance);

  // These two stop the first clip that matches.
  void StopSFX(int32_t iClipID);
  void StopSFX(const std::string& kName);
  void Stop();

  // Muted music plays on unheard and comes back at full volume; muted effects stop.
  void SetMute(bool bMute);
  void SetVolume(float fVolume);
  // Stops the clips that have played their loops.
  void Update(double fCurrentTime);

  // Each Update reverses their order.
  std::vector<engine::Ref<AD_AudioClip>>& Clips();

 private:
  bool _accepts(const std::string& kName, int32_t iMaxCount);
  int32_t _start(AD_AudioClip& kClip);
  void _stop(std::vector<engine::Ref<AD_AudioClip>>::iterator kClip);

  const AD_AudioManager::AudioChannelType m_Type;
  std::vector<engine::Ref<AD_AudioClip>> m_kAudioList;
  bool m_bMute = false;
};
