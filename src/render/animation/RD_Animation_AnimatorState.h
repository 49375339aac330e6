#pragma once

#include "render/animation/RD_AnimationBase.h"
#include "render/animation/RD_Animation_Events.h"

namespace engine {
class Animator;
}
class RD_Visible_Animator;

// Plays one state of the model's animator, and starts effects and sounds at their times.
class RD_Animation_AnimatorState : public RD_AnimationBase {
 public:
  enum class TranslateType { Direct = 0, Trigger = 1 };  // how the state is entered

  RD_Animation_AnimatorState() { m_eAnimationType = AnimationType::AT_ANIMATOR_STATE; }

  void Init(engine::Transform* kModelTransform) override;
  void UnInit() override { _reset(true); }
  void ResetAnimationState() override { _reset(false); }
  // A loop wraps in two calls: the first stops the animator at the start, the second lets it run again.
  void Play(const RD_AnimationPlayConfig& kConfig) override;

  // For owners whose model follows the curves; Play doesn't run them. They go to the model's callbacks.
  void _updateTranslateAnim() const;
  void _updateRotationAnim() const;
  void _updateScaleAnim() const;  // without a callback it scales the model
  void _updateStateParameterAnim() const;

  std::string m_kStateName;  // or the trigger's
  TranslateType m_eTranslateType = TranslateType::Direct;
  std::vector<RD_AnimationChannels::Curve> m_kAnimationDataList_1D;
  std::vector<std::optional<RD_Animation_Event_AttachGFX>> m_kGfxEventList;
  std::vector<RD_Animation_Event_AttachAudio> m_kAudioEventList;

 private:
  void _changePlaySpeed(float fChangedPlaySpeed) override;
  void _reset(bool bLoopingEffectsToo);
  void _startPlayAnimatorState(float fSpeed) const;
  void _updateEvent_Gfx(float fAnimationPlayedTime, const std::vector<bool>& kGfxEnable);
  void _fire(RD_Animation_Event_AttachGFX& kEvent, float fSinceStart) const;
  void _updateEvent_Audio(float fAnimationPlayedTime);

  engine::Ref<RD_Visible_Animator> m_kVisibleComponent;
  engine::Ref<engine::Animator> m_kAnimatorComponent;
  RD_AnimationChannels m_kChannels;
};
void Describe(engine::Class<RD_Animation_AnimatorState>& type);
