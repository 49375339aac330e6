#include "render/audio/AD_AudioClip.h"

#include <algorithm>

#include "app/log/GS_GameLog.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Clock.h"

using engine::AudioSource;
using engine::Tweens;
using enum UT_PrefabPoolManager::PrefabType;

static engine::Tween& Fade(AudioSource* source, float volume, float seconds) {
  return Tweens::Property<&AudioSource::Volume, &AudioSource::SetVolume>(source, volume, seconds);
}

AD_AudioClip& AD_AudioClip::Create(const std::string& kName, float fVolume, int32_t iLoop, float fFadeOutTime,
                                   float fFadeInTime) {
  const auto scenes = LC_SceneManager::Instance();
  auto& object = engine::SceneObject::New(kName, scenes ? scenes->m_AudioRoot.Get() : nullptr);
  AD_AudioClip& clip = object.Add<AD_AudioClip>();
  clip.m_kAudioResName = kName;
  clip.m_iLoopCount = std::max(0, iLoop);
  clip.m_fFadeOutTime = std::max(0.0f, fFadeOutTime);
  clip.m_fFadeInTime = std::max(0.0f, fFadeInTime);
  clip.m_kSource = &object.Add<AudioSource>();
  clip.m_kSource->SetLoops(iLoop == 0);
  clip.SetVolume(fVolume);
  return clip;
}

int32_t AD_AudioClip::GetID() const {
  return Owner()->InstanceId();
}

void AD_AudioClip::Play(double fCurrentTime) {
  m_fEndTime = fCurrentTime;
  if (const auto pools = UT_PrefabPoolManager::Instance())
    m_kClip = pools->Alloc<engine::Sound>(PT_AUDIO, m_kAudioResName);
  if (!m_kClip) return GS_GameLog::LogError("Can't Alloc PrefabType.PT_AUDIO " + m_kAudioResName);

  // Process time runs at the speed of a battle, sounds don't.
  m_fEndTime += m_kClip->Length() * std::max(1.0f, engine::Clock::Scale()) * m_iLoopCount;
  m_kSource->SetSound(m_kClip);
  if (m_fFadeInTime > 0) {
    m_kSource->SetVolume(0);
    // Screens may kill all tweens: the sound must not stay half as loud then.
    Fade(m_kSource, m_iCurVolume, m_fFadeInTime).OnKilled({this, [this] {
                                                             m_kSource->SetVolume(m_iCurVolume);
                                                           }});
  }
  m_kSource->Play();
}

void AD_AudioClip::Stop() {
  SetVolume(m_kSource->Volume());  // ends a fade-in where it is
  if (m_fFadeOutTime <= 0) return _finish();
  Fade(m_kSource, 0, m_fFadeOutTime).OnKilled(engine::Bind<&AD_AudioClip::_finish>(this));
}

void AD_AudioClip::End() {
  constexpr float latency = 0.5f;  // the card may still have some of it to play, or all of a short one
  if (const auto pools = UT_PrefabPoolManager::Instance()) pools->Dealloc(PT_AUDIO, m_kClip);
  engine::Destroy(Owner(), latency);
}

void AD_AudioClip::_finish() {
  if (const auto pools = UT_PrefabPoolManager::Instance()) pools->Dealloc(PT_AUDIO, m_kClip);
  engine::DestroyNow(Owner());
}

void AD_AudioClip::Update() {
  if (m_k3DInfo_FollowTransform) GetTransform().SetPosition(m_k3DInfo_FollowTransform->Position());
}

void AD_AudioClip::SetVolume(float fVolume) {
  m_iCurVolume = engine::Clamp01(fVolume);
  m_kSource->SetVolume(m_iCurVolume);
  Tweens::Kill(m_kSource);
}

void AD_AudioClip::Set3DInfo(engine::Transform* kFollow, const engine::Vector3& kPosition, float fMinDistance,
                             float fMaxDistance) {
  m_k3DInfo_FollowTransform = kFollow;
  GetTransform().SetPosition(kFollow ? kFollow->Position() : kPosition);
  m_kSource->SetSpatial(true);
  m_kSource->SetDistances(fMinDistance, fMaxDistance);
}
