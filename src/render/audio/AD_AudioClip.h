#pragma once

#include <string>

#include "engine/audio/AudioSource.h"

// One playing of a sound, on a scene object of its own. It lives until it can't be heard any more.
class AD_AudioClip : public engine::Component {
 public:
  // A loop count of 0 plays without end.
  static AD_AudioClip& Create(const std::string& kName, float fVolume, int32_t iLoop, float fFadeOutTime,
                              float fFadeInTime);

  int32_t GetID() const;
  const std::string& AudioResName() const { return m_kAudioResName; }
  std::string GetPlayingAudioName() const { return m_kSource->IsPlaying() ? m_kAudioResName : ""; }
  double EndTime() const { return m_fEndTime; }  // in process time
  int32_t LoopCount() const { return m_iLoopCount; }
  engine::Sound* Clip() const { return m_kClip; }
  engine::AudioSource* Source() const { return m_kSource; }

  void Play(double fCurrentTime);
  void Stop();
  void End();  // when all of it has played
  void Pause() { m_kSource->Pause(); }
  void Continue() { m_kSource->Resume(); }
  void Update();
  void SetVolume(float fVolume);  // ends a fade-in
  // It is heard from the transform, or without one from the position.
  void Set3DInfo(engine::Transform* kFollow, const engine::Vector3& kPosition, float fMinDistance,
                 float fMaxDistance);

 private:
  void _finish();

  std::string m_kAudioResName;
  engine::Ref<engine::AudioSource> m_kSource;
  engine::Ref<engine::Sound> m_kClip;
  double m_fEndTime = 0;
  int32_t m_iLoopCount = 1;
  float m_iCurVolume = 1;
  float m_fFadeInTime = 0, m_fFadeOutTime = 0;
  engine::Ref<engine::Transform> m_k3DInfo_FollowTransform;
};
