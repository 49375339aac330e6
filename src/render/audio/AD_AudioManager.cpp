#include "render/audio/AD_AudioManager.h"

#include "app/GameMain.h"
#include "app/log/GS_GameLog.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "render/audio/AD_AudioChannel.h"
#include "util/LC_Helper.h"

using engine::Vector3;
using enum AD_AudioManager::AudioChannelType;

namespace {

constexpr int32_t maxEffectsOfOneName = 30;
constexpr float musicFadeTime = 0.5f;
constexpr int32_t fightSoundIDs[] = {454, 452, 456, 450, 455, 453, 457, 451};  // by AudioType

// A missing row is logged.
const CF_SoundConfig::DataEntry* FindSound(int32_t id, const char* kind) {
  const auto* row = LC_DBManager::Instance()->m_kCSSoundConfig->GetEntryPtr(id);
  if (!row) GS_GameLog::LogError(engine::Concat("Can't find ", kind, " in config ", id));
  return row;
}

float VolumeOf(const CF_SoundConfig::DataEntry& row) {
  return row.Volume / 10000.0f;
}

}  // namespace

AD_AudioManager::AD_AudioManager() = default;
AD_AudioManager::~AD_AudioManager() = default;

engine::Ref<engine::SceneObject> AD_AudioManager::AudioRoot() {
  engine::Ref<engine::SceneObject>& root = Instance()->audioRoot;
  if (!root) root = &engine::SceneObject::New("AudioRoot");
  return root;
}

void AD_AudioManager::Init() {
  StopAll();
  m_kChannel_BGM = std::make_unique<AD_AudioChannel>(ACT_BGM);
  m_kChannel_SFX = std::make_unique<AD_AudioChannel>(ACT_SFX);
}

void AD_AudioManager::Update() {
  if (const auto game = GameMain::Instance(); game && game->InitFinish()) ForceUpdate();
}

void AD_AudioManager::ForceUpdate() {
  if (!m_kChannel_BGM) return;
  const double now = UT_TimeManager::Instance()->GetProcessTime();
  m_kChannel_BGM->Update(now);
  m_kChannel_SFX->Update(now);
}

// ---------------------------------------------------------------- playing

void AD_AudioManager::PlayBGM(const std::string& kName, float fVolume) {
  if (!m_kChannel_BGM) return;
  m_kChannel_BGM->Stop();
  const float usualVolume = LC_Helper::ReadAudioFromLocal(true) == 1 ? 0 : m_fBGMVolume;
  m_kChannel_BGM->PlayBGM(kName, usualVolume * fVolume, 0, 1, musicFadeTime, musicFadeTime);
}

void AD_AudioManager::PlayFightBGM() {
  if (LC_SceneManager::Instance()) PlayBGM("bgm_fight", 1);
}

int32_t AD_AudioManager::PlaySFX(const std::string& kName, float fVolume) {
  if (!m_kChannel_SFX) return -1;
  return m_kChannel_SFX->PlaySFX(kName, fVolume < 0 ? m_fSFXVolume : fVolume, 1, maxEffectsOfOneName, 0, 0);
}

int32_t AD_AudioManager::PlaySFX(int32_t iSoundID) {
  if (!m_kChannel_SFX) return -1;
  const auto* row = FindSound(iSoundID, "bgm");
  return row ? PlaySFX(std::string(row->SoundName), VolumeOf(*row)) : -1;
}

void AD_AudioManager::Play3D(AudioChannelType eType, const std::string& kName, float fVolume, int32_t iLoop,
                             int32_t iMaxCount, float fFadeTime, engine::Transform* kFollow,
                             const Vector3& kPosition, float fMinDistance, float fMaxDistance) {
  if (AD_AudioChannel* channel = GetChannelByType(eType))
    channel->Play3D(kName, fVolume * GetVolumeByChannel(eType), iLoop, iMaxCount, fFadeTime, kFollow,
                    kPosition, fMinDistance, fMaxDistance);
}

void AD_AudioManager::Play3D(int32_t iSoundID, const Vector3& kPosition, float fMinDistance,
                             float fMaxDistance) {
  if (!m_kChannel_SFX) return;
  if (const auto* row = FindSound(iSoundID, "sfx"))
    m_kChannel_SFX->Play3D(std::string(row->SoundName), VolumeOf(*row), 1, maxEffectsOfOneName, 0, nullptr,
                           kPosition, fMinDistance, fMaxDistance);
}

void AD_AudioManager::Play3DFightSFX(AudioType eType, const Vector3& kPosition, float fMinDistance,
                                     float fMaxDistance) {
  const auto index = static_cast<size_t>(eType);
  if (index < std::size(fightSoundIDs) && LC_SceneManager::Instance())
    Play3D(fightSoundIDs[index], kPosition, fMinDistance, fMaxDistance);
}

// ---------------------------------------------------------------- stopping and muting

void AD_AudioManager::StopSFX(int32_t iClipID) {
  if (m_kChannel_SFX) m_kChannel_SFX->StopSFX(iClipID);
}

void AD_AudioManager::StopSFX(int32_t iSoundID, bool bStop) {
  if (!m_kChannel_SFX) return;
  const auto* row = FindSound(iSoundID, "bgm");
  if (row && bStop) StopSFX(std::string(row->SoundName));
}

void AD_AudioManager::StopSFX(const std::string& kName) {
  if (m_kChannel_SFX) m_kChannel_SFX->StopSFX(kName);
}

void AD_AudioManager::StopAllFightSFX() {
  const auto [first, last] = std::ranges::minmax(fightSoundIDs);
  for (int32_t id = first; id <= last; ++id) StopSFX(id, true);
}

void AD_AudioManager::Stop(AudioChannelType eType) {
  if (AD_AudioChannel* channel = GetChannelByType(eType)) channel->Stop();
}

void AD_AudioManager::StopAll() {
  Stop(ACT_SFX);
  Stop(ACT_BGM);
}

void AD_AudioManager::SetBGMMute(bool bMute) {
  if (m_kChannel_BGM) m_kChannel_BGM->SetMute(bMute);
}

void AD_AudioManager::SetSFXMute(bool bMute) {
  if (m_kChannel_SFX) m_kChannel_SFX->SetMute(bMute);
}

AD_AudioChannel* AD_AudioManager::GetChannelByType(AudioChannelType eType) const {
  return eType == ACT_SFX ? m_kChannel_SFX.get() : eType == ACT_BGM ? m_kChannel_BGM.get() : nullptr;
}

float AD_AudioManager::GetVolumeByChannel(AudioChannelType eType) const {
  return eType == ACT_SFX ? m_fSFXVolume : eType == ACT_BGM ? m_fBGMVolume : 0;
}

void Describe(engine::Class<AD_AudioManager>& type) {
  using T = AD_AudioManager;
  using engine::Overload;
  using enum AudioType;
  type.Scriptable()
      .Enum<Bullet_Armor, Bullet_Infantry, Bullet_Plane, Bullet_Tank, Hit_Armor, Hit_Infantry, Hit_Plane,
            Hit_Tank, Bullet_Trap_Armor, Bullet_Trap_Infantry, Bullet_Trap_Plane, Bullet_Trap_Tank,
            Hit_Trap_Armor, Hit_Trap_Infantry, Hit_Trap_Plane, Hit_Trap_Tank>()
      .StaticProperty<&T::Instance>()
      .StaticProperty<&T::AudioRoot>()
      .Method<&T::SetBGMMute>()
      .Method<&T::SetSFXMute>()
      .Method<Overload<int32_t>(&T::PlaySFX)>()
      .Method<Overload<const std::string&, float>(&T::PlaySFX)>()
      .Method<Overload<int32_t>(&T::StopSFX)>()
      .Method<Overload<int32_t, bool>(&T::StopSFX)>()
      .Method<Overload<const std::string&>(&T::StopSFX)>()
      .Method<&T::PlayFightBGM>()
      .Method<&T::Play3DFightSFX>()
      .Method<&T::StopAllFightSFX>();
}
