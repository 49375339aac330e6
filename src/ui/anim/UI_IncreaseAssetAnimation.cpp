/*
 * Counts a shown number up from a base to a target, one piece per step, and makes its icon pulse.
 * SetData takes the amounts and starts the count; OnStep waits out the lock and the delay, then
 * adds a piece and redraws through _show. Blink uses none of this state, so it serves other
 * objects too.
 */
#include "ui/anim/UI_IncreaseAssetAnimation.h"

#include <cmath>

#include "engine/animation/TweenAnimation.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "ui/helpers/UI_Helper.h"

void UI_IncreaseAssetAnimation::SetData(uint64_t lTargetCount, uint64_t lBaseCount, float lDelay,
                                        bool shortNum) {
  m_fAnimationDuration = 60;
  m_llTargetAssetCount = lTargetCount;
  m_llCurAssetCount = lBaseCount;
  m_fAnimationDelay = lDelay;
  m_bShortNum = shortNum;
  // From 100 to 250 this is 150 / 60 = 2.5, which OnStep rounds up to 3, so 50 steps reach the
  // target.
  m_bStep = static_cast<float>(lTargetCount - lBaseCount) / m_fAnimationDuration;
  m_bAnimating = true;
}

void UI_IncreaseAssetAnimation::OnStep() {
  // The countdown stands last in the test, so a locked counter does not use up its delay.
  if (!m_bAnimating || isLock || --m_fAnimationDelay > 0) return;
  if (m_llCurAssetCount < m_llTargetAssetCount) {
    m_llCurAssetCount += static_cast<uint64_t>(std::ceil(m_bStep));
  } else {
    m_llCurAssetCount = m_llTargetAssetCount;
    m_bAnimating = false;
  }
  _show();
}

void UI_IncreaseAssetAnimation::_show() {
  m_kTargetText->SetContent(m_bShortNum ? UI_Helper::GetAssetCount(m_llCurAssetCount)
                                        : engine::GroupedText(engine::ToText(m_llCurAssetCount)));
}

void UI_IncreaseAssetAnimation::Blink(engine::SceneObject& kObject) {
  kObject.GetTransform().SetLocalScale({0.8f, 0.8f, 0.8f});
  if (const auto tween = kObject.Get<engine::TweenAnimation>()) tween->RestartById("blink");
}

void UI_IncreaseAssetAnimation::IconBlink() {
  if (m_kTargetIcon) Blink(*m_kTargetIcon->Owner());
}

void Describe(engine::Class<UI_IncreaseAssetAnimation>& type) {
  using T = UI_IncreaseAssetAnimation;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Field<&T::m_kTargetText>()
      .Field<&T::m_kTargetIcon>()
      .Field<&T::m_fAnimationDuration>()
      .Method<&T::SetData>()
      .Method<&T::IconBlink>();
}
