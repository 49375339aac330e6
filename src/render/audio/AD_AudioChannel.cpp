#include "render/audio/AD_AudioChannel.h"

#include "app/time/UT_TimeManager.h"
#include "render/audio/AD_AudioClip.h"
#include "util/LC_Helper.h"

using engine::Ref;

static constexpr size_t maxClips = 51;

std::vector<Ref<AD_AudioClip>>& AD_AudioChannel::Clips() {
  std::erase(m_kAudioList, nullptr);  // those that went with their scene
  return m_kAudioList;
}

bool AD_AudioChannel::_accepts(const std::string& kName, int32_t iMaxCount) {
  return !kName.empty() && Clips().size() < maxClips &&
         std::ranges::count(m_kAudioList, kName, &AD_AudioClip::AudioResName) < iMaxCount;
}

int32_t AD_AudioChannel::_start(AD_AudioClip& kClip) {
  m_kAudioList.push_back(&kClip);
  const auto time = UT_TimeManager::Instance();
  kClip.Play(time ? time->GetProcessTime() : 0);
  return kClip.GetID();
}

int32_t AD_AudioChannel::PlaySFX(const std::string& kName, float fVolume, int32_t iLoop, int32_t iMaxCount,
                                 float fFadeOutTime, float fFadeInTime) {
  if (m_bMute || !_accepts(kName, iMaxCount)) return -1;
  return _start(AD_AudioClip::Create(kName, fVolume, iLoop, fFadeOutTime, fFadeInTime));
}

void AD_AudioChannel::PlayBGM(const std::string& kName, float fVolume, int32_t iLoop, int32_t iMaxCount,
                              float fFadeOutTime, float fFadeInTime) {
  if (_accepts(kName, iMaxCount))
    _start(AD_AudioClip::Create(kName, m_bMute ? 0 : fVolume, iLoop, fFadeOutTime, fFadeInTime));
}

void AD_AudioChannel::Play3D(const std::string& kName, float fVolume, int32_t iLoop, int32_t iMaxCount,
                             float fFadeTime, engine::Transform* kFollow, const engine::Vector3& kPosition,
                             float fMinDistance, float fMaxDistance) {
  if (!_accepts(kName, iMaxCount)) return;
  const bool isSwitchedOff = LC_Helper::ReadAudioFromLocal(false) == 1;
  AD_AudioClip& clip = AD_AudioClip::Create(kName, isSwitchedOff ? 0 : fVolume, iLoop, fFadeTime, 0);
  clip.Set3DInfo(kFollow, kPosition, fMinDistance, fMaxDistance);
  _start(clip);
}

void AD_AudioChannel::_stop(std::vector<Ref<AD_AudioClip>>::iterator kClip) {
  if (kClip == m_kAudioList.end()) return;
  (*kClip)->Stop();
  m_kAudioList.erase(kClip);
}

void AD_AudioChannel::StopSFX(int32_t iClipID) {
  _stop(std::ranges::find(Clips(), iClipID, &AD_AudioClip::GetID));
}

void AD_AudioChannel::StopSFX(const std::string& kName) {
  _stop(std::ranges::find(Clips(), kName, &AD_AudioClip::AudioResName));
}

void AD_AudioChannel::Stop() {
  for (const Ref<AD_AudioClip>& clip : std::exchange(Clips(), {})) clip->Stop();
}

void AD_AudioChannel::SetMute(bool bMute) {
  m_bMute = bMute;
  if (m_Type == AD_AudioManager::AudioChannelType::ACT_BGM) {
    if (!Clips().empty()) m_kAudioList.front()->SetVolume(bMute ? 0 : 1);
  } else if (bMute) {
    Stop();
  }
}

void AD_AudioChannel::SetVolume(float fVolume) {
  for (const Ref<AD_AudioClip>& clip : Clips()) clip->SetVolume(fVolume);
}

void AD_AudioChannel::Update(double fCurrentTime) {
  if (m_bMute) return;
  std::ranges::reverse(Clips());
  std::erase_if(m_kAudioList, [&](const Ref<AD_AudioClip>& clip) {
    clip->Update();
    const bool hasEnded = clip->LoopCount() > 0 && fCurrentTime > clip->EndTime();
    if (hasEnded) clip->End();
    return hasEnded;
  });
}
