#include "ui/anim/UI_GetAssetAnimation2.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "app/time/UT_TimeManager.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/core/Random.h"
#include "util/CommonUtil.h"

using engine::RectTransform;
using engine::Vector2;
using engine::Vector3;

void UI_GetAssetAnimation2::_begin(const RectTransform& kStart) {
  TarImage->GetRect().SetAnchoredPosition(kStart.AnchoredPosition());
  Owner()->SetActive(true);
}

void UI_GetAssetAnimation2::_arrive() {
  Owner()->SetActive(false);
  OnDing();
}

void UI_GetAssetAnimation2::PlayAnima(const Vector3& bias, RectTransform* p0, RectTransform* p1,
                                      RectTransform* p2) {
  _begin(*p0);
  const Vector2 end = p2->AnchoredPosition() - Vector2{0, 40};
  _fly(p1->AnchoredPosition() + Vector2{bias.x, bias.y}, *Tween1,
       {this, [this, end] { _fly(end, *Tween2, engine::Bind<&UI_GetAssetAnimation2::_arrive>(this)); }});
}

// Goes on when somebody ends all tweens: others wait for the arrival.
void UI_GetAssetAnimation2::_fly(Vector2 kTo, const engine::TweenAnimation& kSettings,
                                 engine::Callback<void()> kThen) {
  if (m_kLeg) m_kLeg->OnKilled({}).Kill();
  m_kLeg = &engine::Tweens::MoveAnchored(&TarImage->GetRect(), kTo, kSettings.duration)
                .Set(kSettings)
                .SetAutoKill(true)  // nobody plays it again
                .OnKilled(std::move(kThen));
}

void UI_GetAssetAnimation3::PlayAnima(const Vector3&, RectTransform* p0, RectTransform*, RectTransform* p2) {
  _begin(*p0);
  EndTask(m_kThrow);
  m_kThrow = RunTask(_throw(p0->AnchoredPosition(), p2->AnchoredPosition() - Vector2{0, 20}));
}

engine::Task UI_GetAssetAnimation3::_throw(Vector2 kStart, Vector2 kEnd) {
  co_await engine::Seconds(Delay);
  RectTransform& icon = TarImage->GetRect();
  icon.SetAnchoredPosition(kStart);
  const float degrees = engine::Random::Range(90 - m_kThrowAngle / 2, 90 + m_kThrowAngle / 2);
  const float angle = degrees * std::numbers::pi_v<float> / 180;
  Velocity = Vector2{std::cos(angle), std::sin(angle)} *
             engine::Random::Range(m_kThrowMinVelocity, m_kThrowMaxVelocity);

  constexpr float longest = 9;  // seconds; then it counts as arrived
  const auto time = UT_TimeManager::Instance();
  const double thrown = time->GetProcessTime();
  bool isThere = false;
  while (!isThere && time->GetProcessTime() - thrown <= longest) {
    const Vector2 way = kEnd - icon.AnchoredPosition();
    if (way.Length() > m_kFinalDistance) {
      _pull(way, time->GetProcessTime() - thrown > m_kCollectWaitTime);
      icon.SetAnchoredPosition(icon.AnchoredPosition() + Velocity);
    } else {
      Vector2 next;
      isThere = CommonUtil::MoveToPoint(icon.AnchoredPosition(), kEnd, Velocity.Length(), next) > 0;
      icon.SetAnchoredPosition(next);
    }
    co_await engine::NextFrame();
  }
  _arrive();
}

void UI_GetAssetAnimation3::_pull(Vector2 kWay, bool bCollects) {
  if (bCollects) Velocity += kWay / kWay.Length() * (1 + m_kCollectAcceleration);
  const auto brake = [this](float speed) {
    return std::copysign(std::max(std::abs(speed) - m_kFriction, 0.0f), speed);
  };
  Velocity = {brake(Velocity.x), brake(Velocity.y)};
}

void Describe(engine::Class<UI_GetAssetAnimation2>& type) {
  using T = UI_GetAssetAnimation2;
  type.Base<engine::Behaviour>()
      .Field<&T::Tween1>()
      .Field<&T::Tween2>()
      .Field<&T::TarImage>()
      .Field<&T::Delay>()
      .Method<&T::OnTween2Done>();
}

void Describe(engine::Class<UI_GetAssetAnimation3>& type) {
  using T = UI_GetAssetAnimation3;
  type.Base<UI_GetAssetAnimation2>()
      .Field<&T::m_kThrowAngle>()
      .Field<&T::m_kThrowMaxVelocity>()
      .Field<&T::m_kThrowMinVelocity>()
      .Field<&T::m_kFriction>()
      .Field<&T::m_kCollectWaitTime>()
      .Field<&T::m_kCollectAcceleration>()
      .Field<&T::m_kFinalDistance>();
}
