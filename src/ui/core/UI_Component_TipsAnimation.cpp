#include "ui/core/UI_Component_TipsAnimation.h"

#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "ui/helpers/UI_Helper.h"

static double Now() {
  return UT_TimeManager::Instance()->GetProcessTime();
}

void UI_Component_TipsAnimation::Activate(int32_t iID, const std::string& kContent, float fAnimationLength,
                                          int32_t iAnimationIndex) {
  m_iTipsID = iID;
  m_kTipsText->SetContent(kContent);
  m_fAnimationLength = fAnimationLength;
  UI_Helper::SetActive(m_kNode->Owner(), true);
  m_bActiveState = true;
  _play(iAnimationIndex);
}

void UI_Component_TipsAnimation::Reactivate(float fAnimationLength, int32_t iAnimationIndex) {
  if (!m_bActiveState) return;
  m_fAnimationLength = fAnimationLength;
  _play(iAnimationIndex);
}

void UI_Component_TipsAnimation::_play(int32_t iAnimationIndex) {
  if (iAnimationIndex < 0 || iAnimationIndex >= std::ssize(m_kAnimationNames)) return;
  m_kAnimator->Play(m_kAnimationNames[iAnimationIndex]);
  m_fStartTime = Now();
}

void UI_Component_TipsAnimation::Deactive() {
  m_iTipsID = 0;
  m_fStartTime = m_fAnimationLength = 0;
  m_kTipsText->SetContent({});
  UI_Helper::SetActive(m_kNode->Owner(), false);
  m_bActiveState = false;
  if (m_iGfxID > 0) UI_Helper::UnAttachGfx(m_iGfxID);
  m_iGfxID = 0;
  m_fAttackGfxTime = 0;
  m_kGfxName.clear();
}

void UI_Component_TipsAnimation::AttachGfx(const std::string& kGfxName) {
  if (kGfxName.empty()) return;
  m_kGfxName = kGfxName;
  m_fAttackGfxTime = Now();
}

void UI_Component_TipsAnimation::OnStep() {
  if (!m_bActiveState || m_fStartTime <= 0) return;
  const double now = Now();
  if (!m_kGfxName.empty() && m_iGfxID < 1 && now > m_fAttackGfxTime + m_fDelayTime)
    m_iGfxID = UI_Helper::AttachGfxInUI(m_kGfxName, &GetTransform(), {}, {340, 340, 340}, {}, true, now + 2,
                                        true, 1);
  if (now > m_fStartTime + m_fAnimationLength) Deactive();
}

void Describe(engine::Class<UI_Component_TipsAnimation>& type) {
  using T = UI_Component_TipsAnimation;
  type.Base<UI_Base>()
      .Field<&T::m_kNode>()
      .Field<&T::m_kTipsText>()
      .Field<&T::m_kAnimator>()
      .Field<&T::m_fDelayTime>();
}
