#pragma once

#include "engine/scene/Behaviour.h"
#include "render/animation/RD_AnimationBase.h"
#include "render/effects/RD_GfxManager.h"

// Something that plays animations by name. It doesn't step by itself: its owner calls PlayAnimation in every
// frame. A new name changes the animation, the same name advances it.
class RD_VisibleBase : public engine::Behaviour {
 public:
  using Animation = std::shared_ptr<RD_AnimationBase>;
  using BeginPlayAnim = engine::Callback<void(AnimationName)>;
  using AnimTranslate = engine::Callback<void(engine::Vector3, float fPhase)>;
  using AnimScale = engine::Callback<void(engine::Vector3)>;
  using AnimRotation = engine::Callback<void(engine::Vector3)>;

  // Drops the callbacks and the play configuration.
  virtual void Init();
  virtual void UnInit() {}

  virtual bool HaveAnimation(AnimationName) const { return false; }
  virtual Animation GetAnimation(AnimationName) const { return nullptr; }
  virtual float GetAnimationLength(AnimationName) const { return 0; }
  virtual void AddAnimation(const Animation&) {}
  virtual void RemoveAnimation(AnimationName) {}
  int32_t GetAnimationCount() const { return static_cast<int32_t>(m_kAnimationMap.size()); }

  // A forced animation starts anew.
  virtual void PlayAnimation(AnimationName eAnimationName, bool bForce, bool bLoop);
  virtual void PlayAnimation(AnimationName eAnimationName, bool bForce);
  // Advances the current one.
  virtual void UpdateRender();
  // MAX_COUNT before the first: see IsAnimation.
  AnimationName GetCurrentAnimaionName() const { return m_eCurrentPlayAnimationName; }
  Animation GetCurrentAnimation() const { return _find(m_eCurrentPlayAnimationName); }

  // The result is the effect's id, or 0.
  virtual int32_t AttachGfx(const RD_GfxManager::RD_GfxAttachedConfig&, RD_Gfx*) { return 0; }

  BeginPlayAnim m_kBeginPlayAnimCallBack;
  AnimTranslate m_kAnimTranslateCallBack;
  AnimScale m_kAnimScaleCallBack;
  AnimRotation m_kAnimRotationCallBack;
  std::shared_ptr<RD_AnimationPlayConfig> m_kAnimationPlayConfig =
      std::make_shared<RD_AnimationPlayConfig>();  // never null

 protected:
  Animation _find(AnimationName eAnimationName) const;

  std::unordered_map<AnimationName, Animation> m_kAnimationMap;

 private:
  friend void Describe(engine::Class<RD_VisibleBase>& type);

  void _changeAnimation(AnimationName eTargetAnimationName);

  AnimationName m_eCurrentPlayAnimationName = AnimationName::MAX_COUNT;
};
