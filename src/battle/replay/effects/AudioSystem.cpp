/*
 * Plays queued sound requests, holding back a sound type until its gap has run out. A step with
 * requests first shortens the gaps and then empties the queue; a request that meets a running gap
 * is dropped, not put off.
 */
#include "battle/replay/effects/AudioSystem.h"

#include "battle/replay/BattleFlags.h"
#include "engine/core/Clock.h"

AudioType AudioSystem::GetAudioType_Bullet(EntityType shooter) {
  if (shooter == EntityType::Infantry) return AudioType::Bullet_Infantry;
  if (shooter == EntityType::Plane) return AudioType::Bullet_Plane;
  return shooter == EntityType::Tank ? AudioType::Bullet_Tank : AudioType::Bullet_Armor;
}

AudioType AudioSystem::GetAudioType_Hit(BulletType bullet) {
  if (bullet == BulletType::Infantry) return AudioType::Hit_Infantry;
  if (bullet == BulletType::Plane_ToLand || bullet == BulletType::Plane_ToSky) return AudioType::Hit_Plane;
  return bullet == BulletType::Tank ? AudioType::Hit_Tank : AudioType::Hit_Armor;
}

void AudioSystem::OnStep() {
  constexpr float fullVolumeDistance = 10, silentDistance = 1000;
  if (audioQueue.empty() || BattleFlags::Instance()->HasBattleOver) return;
  for (auto& [type, gap] : audioTimeDic)
    if (gap > 0) gap -= engine::Clock::Delta();
  for (const AudioComponent& sound : std::exchange(audioQueue, {})) {
    // A type not heard before gets an entry of 0 here, so its first sound plays at once.
    float& gap = audioTimeDic[sound.AudioType];
    if (gap > 0) continue;
    AD_AudioManager::Instance()->Play3DFightSFX(sound.AudioType, sound.Pos, fullVolumeDistance,
                                                silentDistance);
    // Set inside the loop, so of three infantry shots queued in one step only the first is heard.
    gap = DURATION;
  }
}
