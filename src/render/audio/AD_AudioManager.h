#pragma once

#include <string>

// Plays music and the sounds of the game.
class AD_AudioManager {
 public:
  static AD_AudioManager* Instance() {
    static AD_AudioManager instance;
    return &instance;
  }

  void Init() { StopAll(); }
  void Update() {}

  // The factor applies to the volume that the player has set.
  void PlayBGM(const std::string& kName, float fVolumeFactor) {
    m_kMusic = kName;
    m_fMusicFactor = fVolumeFactor;
  }
  void StopAll() { m_kMusic.clear(); }
  const std::string& CurrentBGM() const { return m_kMusic; }

 private:
  std::string m_kMusic;
  float m_fMusicFactor = 1;
};
