#pragma once

#include <array>

#include "engine/animation/Animator.h"
#include "engine/ui/text/Text.h"
#include "ui/core/UI_Base.h"

// One of the places in which floating tips are shown.
class UI_Component_TipsAnimation : public UI_Base {
 public:
  void Activate(int32_t iID, const std::string& kContent, float fAnimationLength, int32_t iAnimationIndex);
  void Deactive();
  // The shown tip goes on with another animation.
  void Reactivate(float fAnimationLength, int32_t iAnimationIndex);
  // The effect comes a little later.
  void AttachGfx(const std::string& kGfxName);
  int32_t GetTipsID() const { return m_iTipsID; }
  bool GetActiveState() const { return m_bActiveState; }

 private:
  friend void Describe(engine::Class<UI_Component_TipsAnimation>& type);

  void OnStep() override;
  void _play(int32_t iAnimationIndex);

  static constexpr std::array m_kAnimationNames{"UI_Tips_Animation_1", "UI_Tips_Animation_2",
                                                "UI_Tips_Animation_3"};

  engine::Ref<engine::Transform> m_kNode;  // shown while there is a tip
  engine::Ref<engine::Text> m_kTipsText;
  engine::Ref<engine::Animator> m_kAnimator;
  float m_fDelayTime = 0.2f;  // of the effect

  int32_t m_iTipsID = 0;
  double m_fStartTime = 0;
  float m_fAnimationLength = 0;
  bool m_bActiveState = false;
  double m_fAttackGfxTime = 0;
  std::string m_kGfxName;
  int32_t m_iGfxID = 0;
};
