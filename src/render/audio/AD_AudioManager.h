#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Singletons.h"

// Plays music and the sounds of the game.
class AD_AudioManager {
 public:
  static AD_AudioManager* Instance() { return engine::PerGame<AD_AudioManager>(); }

  void Init() { StopAll(); }
  void Update() {}

  // The factor applies to the volume that the player has set.
  void PlayBGM(const std::string& kName, float fVolumeFactor) {
    m_kMusic = kName;
    m_fMusicFactor = fVolumeFactor;
  }
  // A sound of the table of sounds.
  void PlaySFX(int32_t iSoundID) { m_iLastSound = iSoundID; }
  void StopAll() { m_kMusic.clear(); }
  const std::string& CurrentBGM() const { return m_kMusic; }
  int32_t LastSFX() const { return m_iLastSound; }
  void SetBGMMute(bool bMute) { m_bMusicMuted = bMute; }
  void SetSFXMute(bool bMute) { m_bSoundsMuted = bMute; }
  bool IsBGMMuted() const { return m_bMusicMuted; }
  bool IsSFXMuted() const { return m_bSoundsMuted; }

 private:
  std::string m_kMusic;
  float m_fMusicFactor = 1;
  bool m_bMusicMuted = false;
  bool m_bSoundsMuted = false;
  int32_t m_iLastSound = 0;
};
