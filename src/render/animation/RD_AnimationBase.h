#pragma once

#include "render/animation/AnimationName.h"
#include "render/animation/RD_AnimationData.h"

namespace engine {
class Transform;
}

// How a model's current animation is played.
struct RD_AnimationPlayConfig {
  void ReUse() { *this = {.m_akGfxEnableArray = std::move(m_akGfxEnableArray)}; }

  float m_fPlaySpeed = 1;
  bool m_bPlayLoop = false;                                    // or else it holds its end
  engine::Vector3 m_kTranslateScale = engine::Vector3::One();  // for the model's owner
  std::vector<bool> m_akGfxEnableArray;  // by the index of the effect event; those beyond it are on
};
void Describe(engine::Class<RD_AnimationPlayConfig>& type);

// An animation with a timeline of its own, which goes by the process time and advances only in Play.
class RD_AnimationBase : public RD_AnimationDataComposite {
 public:
  enum class AnimationType { AT_ANIMATION_CLIP = 0, AT_ANIMATOR_STATE = 1, AT_MAX_COUNT = 2 };

  virtual void Init(engine::Transform* kModelTransform);
  virtual void UnInit() {}  // when another animation takes over
  virtual void ResetAnimationState();
  virtual void Play(const RD_AnimationPlayConfig& kConfig);

  float GetPhase() const { return m_fPhase; }  // 0 at the start of a pass, 1 at its end
  void SetPhase(float) { RefuseAuthoring(); }
  float GetPlaySpeed() const { return m_fPlaySpeed; }
  // The result is the seconds since the last call.
  float UpdateTimeLine();

  static RD_AnimationChannels::Curve _find1DDataInList(const std::vector<RD_AnimationChannels::Curve>& kList,
                                                       const std::string& kName);

  AnimationType m_eAnimationType = AnimationType::AT_MAX_COUNT;
  AnimationName m_eAnimationName = AnimationName::MAX_COUNT;
  float m_fAnimationLength = 0;  // seconds of one pass

 protected:
  virtual void _changePlaySpeed(float fChangedPlaySpeed) { m_fPlaySpeed = fChangedPlaySpeed; }

  float m_fPhase = 0;
  float m_fPlaySpeed = 0;

 private:
  float m_fInvLifeTime = 0;
  double m_fLastPlayTime = 0;  // about 0 until it has started
};
void Describe(engine::Class<RD_AnimationBase>& type);
