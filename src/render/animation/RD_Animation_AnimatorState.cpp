/*
 * Plays a state of the model's animator and fires effects and sounds along its timeline. Init
 * finds the components and must come before Play. Play advances the phase, wraps or holds it at
 * the end, starts the state at phase 0 and then runs the events by the seconds played. An event's
 * m_bIsTrigger keeps it from firing again until _reset clears it. The curve methods sample the
 * channels at the phase that Play has left and hand the values to RD_Visible_Animator.
 */
#include "render/animation/RD_Animation_AnimatorState.h"

#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "render/animation/RD_Visible_Animator.h"
#include "render/effects/RD_Gfx.h"

using engine::Log;
using engine::Vector3;

void RD_Animation_AnimatorState::Init(engine::Transform* kModelTransform) {
  RD_AnimationBase::Init(kModelTransform);
  m_kVisibleComponent = kModelTransform->Get<RD_Visible_Animator>();
  m_kAnimatorComponent = kModelTransform->Get<engine::Animator>();
  if (!m_kVisibleComponent || !m_kAnimatorComponent) return Log::Error("Can't Init Animation");

  // Built only after both components are found; without them the channels stay as they were.
  m_kChannels = RD_AnimationChannels(m_kAnimationDataList_1D);
  for (auto& event : m_kGfxEventList)
    if (event) event->Init();
  ResetAnimationState();
}

void RD_Animation_AnimatorState::_reset(bool bLoopingEffectsToo) {
  RD_AnimationBase::ResetAnimationState();
  for (auto& event : m_kGfxEventList) {
    if (!event) continue;
    const bool loops = event->m_kAttachedConfig && event->m_kAttachedConfig->m_bLoop;
    // A looping effect plays on across passes. Its trigger stays set, so the next pass doesn't
    // attach a second one.
    if (loops && !bLoopingEffectsToo) continue;
    // Only an effect that has fired is unregistered.
    if (std::exchange(event->m_bIsTrigger, false))
      RD_GfxManager::Instance()->UnRegisterActiveGfx(event->m_iGfxID);
  }
  for (auto& event : m_kAudioEventList) event.m_bIsTrigger = false;
}

void RD_Animation_AnimatorState::Play(const RD_AnimationPlayConfig& kConfig) {
  RD_AnimationBase::Play(kConfig);
  UpdateTimeLine();
  // Without a loop the phase is put back to 1 at each call, so the end is held and later events
  // can't be reached. With one, the overshoot is dropped and the next pass begins at 0.
  if (m_fPhase >= 1) {
    if (kConfig.m_bPlayLoop)
      ResetAnimationState();
    else
      m_fPhase = 1;
  }
  if (m_fPhase == 0) _startPlayAnimatorState(m_fPlaySpeed);

  // The event methods below use the component without asking again.
  if (!m_kVisibleComponent) return;
  const float played = m_fPhase * m_fAnimationLength;
  _updateEvent_Gfx(played, kConfig.m_akGfxEnableArray);
  _updateEvent_Audio(played);
}

void RD_Animation_AnimatorState::_startPlayAnimatorState(float fSpeed) const {
  if (!m_kAnimatorComponent) return;
  // Set first, so the speed applies even to an animator without states.
  m_kAnimatorComponent->SetSpeed(fSpeed);
  if (!m_kAnimatorComponent->HasStates()) return;
  if (m_eTranslateType == TranslateType::Trigger)
    m_kAnimatorComponent->SetTrigger(m_kStateName);
  else
    m_kAnimatorComponent->Play(m_kStateName);
}

void RD_Animation_AnimatorState::_changePlaySpeed(float fChangedPlaySpeed) {
  m_fPlaySpeed = fChangedPlaySpeed;
  if (m_kAnimatorComponent) m_kAnimatorComponent->SetSpeed(fChangedPlaySpeed);
  // Effects that are already playing follow the new speed, scaled by their own: 2 in the config
  // and 0.5 here give 1. A triggered event has a config, since _fire is reached only with one.
  for (const auto& event : m_kGfxEventList)
    if (event && event->m_bIsTrigger)
      if (const auto playing = RD_GfxManager::Instance()->FindGfxAttachedData(event->m_iGfxID))
        playing->m_fPlaySpeed = event->m_kAttachedConfig->m_fPlaySpeed * fChangedPlaySpeed;
}

// ---------------------------------------------------------------- events

void RD_Animation_AnimatorState::_updateEvent_Gfx(float fAnimationPlayedTime,
                                                  const std::vector<bool>& kGfxEnable) {
  for (size_t i = 0; i < m_kGfxEventList.size(); ++i) {
    auto& event = m_kGfxEventList[i];
    if (!event || !event->m_kAttachedConfig) {
      Log::Error(event ? "null event attach config" : "null event data");
      continue;
    }
    const float start = event->m_fTriggerStartTime, length = event->m_fTriggerLength;
    // After a long frame an effect whose time is over is left out. With start 0.5 and length 0.2
    // it can fire at 0.6 but not at 0.8. An event of no length is never missed.
    const bool isMissed = length > 0.001f && fAnimationPlayedTime > start + length;
    if (event->m_bIsTrigger || fAnimationPlayedTime < start || isMissed) continue;

    // Indices beyond the array count as enabled. A disabled event stays untriggered, so it can
    // still fire if it is enabled before its time is over.
    if (i >= kGfxEnable.size() || kGfxEnable[i])
      _fire(*event, fAnimationPlayedTime - start);
    else if (event->m_iGfxID >= 1)
      RD_GfxManager::Instance()->UnRegisterActiveGfx(std::exchange(event->m_iGfxID, 0));
  }
}

void RD_Animation_AnimatorState::_fire(RD_Animation_Event_AttachGFX& kEvent, float fSinceStart) const {
  const float length = kEvent.m_fTriggerLength;
  // The event's curves run over its own length: fired at 0.6 with start 0.5 and length 0.2, it
  // samples them at 0.5. Without a length they are read at their start.
  const float phase = length > 0 ? fSinceStart / length : 0;
  RD_GfxManager::RD_GfxAttachedConfig& config = *kEvent.m_kAttachedConfig;
  // A one-shot effect lives as long as its event, or as the whole animation if the event has 0.1
  // seconds or less.
  config.m_fGfxLifeTime = config.m_bLoop ? 0 : length > 0.1f ? length : m_fAnimationLength;
  config.m_kTranslate = kEvent.m_kChannels.Position(phase);
  config.m_kRotate = engine::Quaternion::Euler(kEvent.m_kChannels.Rotation(phase));
  config.m_fScale = kEvent.m_kChannels.UniformScale(phase);

  kEvent.m_iGfxID = m_kVisibleComponent->AttachGfx(config, nullptr);
  kEvent.m_bIsTrigger = true;
  // The ID may have no playing effect behind it, and then there is nothing to place.
  if (const auto playing = RD_GfxManager::Instance()->FindGfxAttachedData(kEvent.m_iGfxID)) {
    engine::Transform& place = playing->m_kGfx->GetTransform();
    place.SetLocalPosition(config.m_kTranslate);
    place.SetLocalRotation(config.m_kRotate);
    place.SetLocalScale(Vector3::One() * config.m_fScale);
  }
}

void RD_Animation_AnimatorState::_updateEvent_Audio(float fAnimationPlayedTime) {
  for (auto& event : m_kAudioEventList) {
    // Unlike an effect, a sound has no end time here, so after a long frame it still plays, only
    // late.
    if (event.m_bIsTrigger || event.m_fTriggerStartTime > fAnimationPlayedTime) continue;
    m_kVisibleComponent->AttachSound(event.m_eAudioChannelType, event.m_kAudioResName, event.m_fVolume,
                                     event.m_iLoopCount, event.m_iMaxPlayingCount);
    event.m_bIsTrigger = true;
  }
}

// ---------------------------------------------------------------- curves

static bool IsZero(const Vector3& value) {
  // A channel without curves reads 0, so this also tells that there is nothing to apply.
  return std::max({std::abs(value.x), std::abs(value.y), std::abs(value.z)}) <= 0.00001f;
}

void RD_Animation_AnimatorState::_updateTranslateAnim() const {
  const Vector3 position = m_kChannels.Position(m_fPhase);
  if (!IsZero(position)) m_kVisibleComponent->m_kAnimTranslateCallBack(position, m_fPhase);
}

void RD_Animation_AnimatorState::_updateRotationAnim() const {
  const Vector3 angles = m_kChannels.Rotation(m_fPhase);
  if (!IsZero(angles)) m_kVisibleComponent->m_kAnimRotationCallBack(angles);
}

void RD_Animation_AnimatorState::_updateScaleAnim() const {
  // The curve is relative to the model's base scale: 1.5 with a base of 2 gives 3. A result of
  // zero on all axes is never applied, so the model keeps its last scale.
  const Vector3 scale = m_kChannels.Scale(m_fPhase) * m_kVisibleComponent->m_fBaseScale;
  if (IsZero(scale)) return;
  // A callback takes over the scaling entirely; the transform is set only when there is none.
  if (m_kVisibleComponent->m_kAnimScaleCallBack)
    m_kVisibleComponent->m_kAnimScaleCallBack(scale);
  else
    m_kVisibleComponent->GetTransform().SetLocalScale(scale);
}

void RD_Animation_AnimatorState::_updateStateParameterAnim() const {
  // Every parameter is written at each call, even at 0, unlike position, rotation and scale.
  for (const auto& [name, curve] : m_kChannels.Parameters())
    m_kVisibleComponent->SetParameter_Float(name, curve->SampleData(m_fPhase));
}

void Describe(engine::Class<RD_Animation_AnimatorState>& type) {
  using T = RD_Animation_AnimatorState;
  using enum T::TranslateType;
  type.Base<RD_AnimationBase>()
      .Enum<Direct, Trigger>()
      .Field<&T::m_kStateName>()
      .Field<&T::m_eTranslateType>()
      .Field<&T::m_kAnimationDataList_1D>()
      .Field<&T::m_kGfxEventList>()
      .Field<&T::m_kAudioEventList>();
}
