#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Math.h"
#include "engine/core/Singletons.h"

class AD_AudioChannel;
namespace engine {
class SceneObject;
class Transform;
}  // namespace engine

// The sounds of battles. Traps are silent.
enum class AudioType {
  Bullet_Armor = 0,
  Bullet_Infantry = 1,
  Bullet_Plane = 2,
  Bullet_Tank = 3,
  Hit_Armor = 4,
  Hit_Infantry = 5,
  Hit_Plane = 6,
  Hit_Tank = 7,
  Bullet_Trap_Armor = 8,
  Bullet_Trap_Infantry = 9,
  Bullet_Trap_Plane = 10,
  Bullet_Trap_Tank = 11,
  Hit_Trap_Armor = 12,
  Hit_Trap_Infantry = 13,
  Hit_Trap_Plane = 14,
  Hit_Trap_Tank = 15
};

// Plays the music and the sound effects, by the name of their asset or by their id in the table of sounds.
// Before Init it plays nothing.
class AD_AudioManager : public engine::Object {
 public:
  enum class AudioChannelType { ACT_SFX = 0, ACT_BGM = 1 };

  static AD_AudioManager* Instance() { return engine::PerGame<AD_AudioManager>(); }
  // An object for scripts' own use, made when it is first asked for.
  static engine::Ref<engine::SceneObject> AudioRoot();

  AD_AudioManager();
  ~AD_AudioManager() override;

  void Init();
  void Update();  // once the game has started
  void ForceUpdate();

  // Fades over to music that repeats. The volume is a factor of the music's usual one.
  void PlayBGM(const std::string& kName, float fVolume);
  void PlayFightBGM();
  // The result is the clip's id, or -1 when nothing plays. A negative volume asks for the usual one.
  int32_t PlaySFX(const std::string& kName, float fVolume);
  int32_t PlaySFX(int32_t iSoundID);
  // At full volume up to the minimum distance from the camera, silent from the maximum on.
  void Play3D(AudioChannelType eType, const std::string& kName, float fVolume, int32_t iLoop,
              int32_t iMaxCount, float fFadeTime, engine::Transform* kFollow,
              const engine::Vector3& kPosition, float fMinDistance, float fMaxDistance);
  void Play3D(int32_t iSoundID, const engine::Vector3& kPosition, float fMinDistance, float fMaxDistance);
  void Play3DFightSFX(AudioType eType, const engine::Vector3& kPosition, float fMinDistance,
                      float fMaxDistance);

  // Each stops one clip.
  void StopSFX(int32_t iClipID);
  void StopSFX(int32_t iSoundID, bool bStop);
  void StopSFX(const std::string& kName);
  void StopAllFightSFX();  // one clip of each
  void Stop(AudioChannelType eType);
  void StopAll();

  void SetBGMMute(bool bMute);
  void SetSFXMute(bool bMute);

  AD_AudioChannel* GetChannelByType(AudioChannelType eType) const;  // null before Init
  float GetVolumeByChannel(AudioChannelType eType) const;

 private:
  static constexpr float m_fSFXVolume = 1, m_fBGMVolume = 0.5f;

  engine::Ref<engine::SceneObject> audioRoot;
  std::unique_ptr<AD_AudioChannel> m_kChannel_SFX, m_kChannel_BGM;
};
void Describe(engine::Class<AD_AudioManager>& type);
