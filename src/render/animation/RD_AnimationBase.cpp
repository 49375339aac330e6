/*
 * Keeps the timeline of an animation as a phase, computed from the process time. Init must come
 * first, as it derives the factor that turns seconds into phase. Play here only passes on a
 * changed speed; a derived class calls UpdateTimeLine to advance.
 */
#include "render/animation/RD_AnimationBase.h"

#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"

void RD_AnimationBase::Init(engine::Transform*) {
  constexpr float shortest = 1e-6f;  // over with the first step
  m_fInvLifeTime = 1 / std::max(m_fAnimationLength, shortest);
}

void RD_AnimationBase::ResetAnimationState() {
  // A last time of 0 makes the next UpdateTimeLine start over, and a speed of 0 makes the next
  // Play apply any other speed anew.
  m_fPhase = m_fLastPlayTime = m_fPlaySpeed = 0;
}

void RD_AnimationBase::Play(const RD_AnimationPlayConfig& kConfig) {
  if (kConfig.m_fPlaySpeed != m_fPlaySpeed) _changePlaySpeed(kConfig.m_fPlaySpeed);
}

float RD_AnimationBase::UpdateTimeLine() {
  const double now = UT_TimeManager::Instance()->GetProcessTime();
  const bool hasStarted = m_fLastPlayTime > 0.001f;
  const float step = hasStarted ? static_cast<float>(now - m_fLastPlayTime) : 0;
  // With a length of 2 seconds and speed 1, half a second adds 0.25. The phase may pass 1;
  // wrapping or holding is left to the caller.
  m_fPhase = hasStarted ? m_fPhase + step * m_fPlaySpeed * m_fInvLifeTime : 0;
  m_fLastPlayTime = now;
  return step;
}

RD_AnimationChannels::Curve RD_AnimationBase::_find1DDataInList(
    const std::vector<RD_AnimationChannels::Curve>& kList, const std::string& kName) {
  for (const auto& curve : kList)
    if (curve && curve->m_kDataName == kName) return curve;
  return nullptr;
}

void Describe(engine::Class<RD_AnimationPlayConfig>& type) {
  using T = RD_AnimationPlayConfig;
  type.Field<&T::m_fPlaySpeed>()
      .Field<&T::m_bPlayLoop>()
      .Field<&T::m_kTranslateScale>()
      .Field<&T::m_akGfxEnableArray>()
      .Method<&T::ReUse>();
}

void Describe(engine::Class<RD_AnimationBase>& type) {
  using T = RD_AnimationBase;
  using enum T::AnimationType;
  type.Enum<AT_ANIMATION_CLIP, AT_ANIMATOR_STATE, AT_MAX_COUNT>()
      .Field<&T::m_eAnimationType>()
      .Field<&T::m_eAnimationName>()
      .Field<&T::m_fAnimationLength>()
      .Method<&T::GetPhase>()
      .Method<&T::GetPlaySpeed>();
}
