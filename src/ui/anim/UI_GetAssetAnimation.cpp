#include "ui/anim/UI_GetAssetAnimation.h"

#include <algorithm>

#include "city/jobs/LC_LocalAction_ProduceResoure.h"
#include "engine/core/Class.h"
#include "stores/city/AS_LocalAction.h"
#include "ui/helpers/UI_Helper.h"

using engine::Vector3;

void UI_GetAssetAnimation::PlayGetAssetAnimation(int32_t eCashType, const Vector3& kStartPoint,
                                                 const Vector3& kEndPoint, uint32_t id) {
  m_uiActionID = id;
  m_bFinish = false;
  const std::string icon = UI_Helper::GetCashIconName(eCashType);
  const float count = static_cast<float>(m_kAssetIcons.size());
  for (size_t i = 0; i < m_kAssetIcons.size(); ++i) {
    const float fraction = static_cast<float>(i) / count;
    m_kAssetIcons[i]->Fly(icon, kStartPoint, kEndPoint, m_fRange * (1 - 4 * fraction), m_iSegmentNum,
                          m_fDuration * (1 - 1 / count + fraction));
  }
}

void UI_GetAssetAnimation::OnStep() {
  const auto hasArrived = [](const auto& icon) { return !icon || icon->m_bFinish; };
  if (m_bFinish || !m_kPlayerAnimationEndHandler || !std::ranges::all_of(m_kAssetIcons, hasArrived)) return;
  m_bFinish = true;
  if (Store<AS_LocalAction>()) {
    LC_LocalAction_Base* job = Store<AS_LocalAction>()->FindAction(m_uiActionID);
    if (auto* production = dynamic_cast<LC_LocalAction_ProduceResoure*>(job)) production->OnPlayFinished();
  }
  const PlayAnimationEnd end = m_kPlayerAnimationEndHandler;  // it may start the next flight
  end();
}

void UI_SpriteAnimation::PlayGetAssetAnimation(int32_t eCashType, const std::string& text,
                                               const Vector3& kStartPoint, const Vector3& kEndPoint,
                                               uint32_t /*id*/) {
  m_bFinish = false;
  if (TheText) TheText->SetContent(text);
  if (CashIcon)
    CashIcon->Fly(UI_Helper::GetCashIconName(eCashType), kStartPoint, kEndPoint, m_fRange, m_iSegmentNum, 0);
}

void UI_SpriteAnimation::OnStep() {
  if (m_bFinish || !m_kPlayerAnimationEndHandler || (CashIcon && !CashIcon->m_bFinish)) return;
  m_bFinish = true;
  const PlayAnimationEnd end = m_kPlayerAnimationEndHandler;
  end();
}

void Describe(engine::Class<UI_GetAssetAnimation>& type) {
  using T = UI_GetAssetAnimation;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kAssetIcons>()
      .Field<&T::m_fRange>()
      .Field<&T::m_fDuration>()
      .Field<&T::m_iSegmentNum>();
}

void Describe(engine::Class<UI_SpriteAnimation>& type) {
  using T = UI_SpriteAnimation;
  type.Base<engine::Behaviour>()
      .Field<&T::CashIcon>()
      .Field<&T::TheText>()
      .Field<&T::m_fRange>()
      .Field<&T::m_iSegmentNum>();
}
