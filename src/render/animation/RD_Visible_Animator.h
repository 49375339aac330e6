#pragma once

#include "engine/animation/Gradient.h"
#include "engine/graphics/Material.h"
#include "render/animation/RD_Animation_AnimatorState.h"
#include "render/animation/RD_VisibleBase.h"

// Stands on a model's root, beside its animator. It has the model's animations, attaches effects to its
// nodes, and tints it. It does nothing before Init, which may be called again and again.
class RD_Visible_Animator : public RD_VisibleBase {
 public:
  using States = std::vector<std::shared_ptr<RD_Animation_AnimatorState>>;

  void Init() override;
  void UnInit() override;  // ends the effects of its animations

  const States& GetAnimationList() const { return m_kAnimationList_ActorState; }
  // Takes copies, since an animation keeps its own time. They count from the next Init on.
  void SetAnimationList(const States& kStates);
  bool HaveAnimation(AnimationName eAnimationName) const override {
    return m_kAnimationMap.contains(eAnimationName);
  }
  Animation GetAnimation(AnimationName eAnimationName) const override { return _find(eAnimationName); }
  float GetAnimationLength(AnimationName eAnimationName) const override;
  void AddAnimation(const Animation&) override { RD_AnimationBase::RefuseAuthoring(); }
  void RemoveAnimation(AnimationName) override { RD_AnimationBase::RefuseAuthoring(); }

  // A name that the model doesn't have is ignored.
  void PlayAnimation(AnimationName eAnimationName, bool bForce, bool bLoop) override;
  void PlayAnimation(AnimationName eAnimationName, bool bForce) override;
  void PlayAnimationECS();  // the animator's current state, from its start
  // For previews.
  void t1() { PlayAnimation(AnimationName::IDLE_1, true); }
  void t2() { PlayAnimation(AnimationName::ATTACK_1, true); }

  void SetParameter_Float(const std::string& kParameter, float fValue);
  float GetParameter_Float(const std::string& kParameter) const;  // 0 unless it was set here

  // Without an effect it takes one from the pool and starts it. A given one is only placed: the result is 0.
  int32_t AttachGfx(const RD_GfxManager::RD_GfxAttachedConfig& kConfig, RD_Gfx* kGfx) override;
  void AttachSound(AD_AudioManager::AudioChannelType eChannelType, const std::string& kResName, float fVolume,
                   int32_t iLoop, int32_t iMaxPlayingCount);

  // These change this model alone: it shares its materials with others only until its first tint.
  void SetAdditiveColor(const engine::Color& kColor) { _setColor("_AdditiveColor", kColor); }
  void DisableAdditiveColor();
  void SetSelfIlluminateColor(const engine::Color& kColor) { _setColor("_SelfIlluminateColor", kColor); }
  void ResetSelfIlluminateColor();
  void SetSaturate(float fSaturate);

  void EnableObstacle(bool bEnable);

  engine::Ref<engine::SceneObject> m_kObstacleNode;
  float m_fBaseScale = 1;
  float m_fSoundVolumnScale = 0.2f;  // for scripts

  // ---- A tint over time, for an owner who sets it up and steps it
  void _updateAdditiveColor(double fCurrentTime);

  bool m_bInAdditiveColorAnim = false;
  engine::Gradient m_kAdditiveColorAnim;
  double m_fStartAdditiveColorTime = 0;
  float m_fAdditiveColorLifeTime = 0;
  int32_t m_iAdditiveColorLoopCount = 0;  // repeats that are left

 private:
  friend void Describe(engine::Class<RD_Visible_Animator>& type);

  struct OwnMaterial {
    engine::Held<engine::Material> original, copy;
  };
  // Those with a tint; copied when there are none yet.
  const std::vector<OwnMaterial>& _ownMaterials();
  void _shareMaterials();
  bool _isTinted() const;
  template <class F>
  void _replaceMaterials(const F& replacementOf);
  void _setColor(const std::string& kProperty, const engine::Color& kColor);
  engine::Transform& _findDummyNode(const std::string& kName);

  States m_kAnimationList_ActorState;
  std::vector<OwnMaterial> m_kOwnMaterials;
  std::unordered_map<std::string, engine::Ref<engine::Transform>> m_kDummyNode;
  std::unordered_map<std::string, float> m_kRunTimeParameterMap;
  engine::Ref<engine::Animator> m_kAnimatorComponent;
};
