/*
 * Drives position, scale, rotation and opacity from one phase that runs from 0 to 1 per pass. Play
 * notes the start time, and OnStep waits out the delay, lets Advance move the phase on and draws
 * it with Show. Advance also handles the end of a pass: it turns round, starts over, or stops and
 * raises the complete event. A last play time of zero means that a pass has not begun, which Reset
 * relies on.
 */
#include "ui/anim/UT_SimpleAnimation.h"

#include "app/time/UT_TimeManager.h"
#include "chat/public/LC_ChatController.h"
#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/text/Text.h"

using engine::Clamp01;

void UT_SimpleAnimation::Play() {
  // The event carries out the correction at the end; CorrectTween then removes itself, so the next
  // Play can add it afresh.
  if (m_bCorrect) m_kCompleteEvent.Add(engine::Bind<&UT_SimpleAnimation::CorrectTween>(this));
  m_bPlay = true;
  m_fStartPlayTime = UT_TimeManager::Instance()->GetProcessTime();
}

void UT_SimpleAnimation::Play(float fDelay) {
  // The delay is kept, so a later Play() without an argument waits as long again.
  m_fDelay = fDelay;
  Play();
}

void UT_SimpleAnimation::Stop() {
  m_bPlay = false;
}

void UT_SimpleAnimation::Clear() {
  m_bPlay = false;
  m_bForaward = true;
  Reset();
}

void UT_SimpleAnimation::Reset() {
  // The zero time makes the next Advance treat its step as the first of a pass.
  m_fPhase = m_fLastPlayTime = 0;
}

void UT_SimpleAnimation::CorrectTween() {
  engine::Transform& transform = GetTransform();
  if (m_bLocationTween) transform.SetLocalPosition(m_kEndLocation);
  if (m_bScaleTween) transform.SetLocalScale(m_kEndScale);
  if (m_bRotateTween) transform.SetLocalAngles(m_kEndRotate);
  if (m_bCorrect) m_kCompleteEvent.Remove(engine::Bind<&UT_SimpleAnimation::CorrectTween>(this));
}

void UT_SimpleAnimation::AddCompleteCallback(const engine::Callback<void()>& kCallback,
                                             const engine::Callback<void()>& kLuaCallback) {
  m_kCompleteEvent.Add(kCallback);
  m_kCompleteEvent.Add(kLuaCallback);
}

void UT_SimpleAnimation::RemoveCompleteCallback(const engine::Callback<void()>& kCallback,
                                                const engine::Callback<void()>& kLuaCallback) {
  if (kCallback) m_kCompleteEvent.Remove(kCallback);
  if (kLuaCallback) m_kCompleteEvent.Remove(kLuaCallback);
}

void UT_SimpleAnimation::OnStep() {
  if (!m_bPlay) return;
  const double now = UT_TimeManager::Instance()->GetProcessTime();
  // Counted from the latest Play: started at 10 with a delay of 2, it first moves at 12.
  if (m_fDelay > 0 && now < m_fStartPlayTime + m_fDelay) return;
  if (Advance(now)) Show();
}

bool UT_SimpleAnimation::Advance(double fNow) {
  // The first step only notes the time and draws phase 0; without it the whole process time would
  // count as passed.
  if (m_fLastPlayTime <= 0.001f) {
    m_fLastPlayTime = fNow;
    m_fPhase = 0;
    return true;
  }
  const auto passed = static_cast<float>(fNow - m_fLastPlayTime);
  // Half a second at speed 2 in a pass of 4 seconds adds 0.5 * 2 / 4 = 0.25. A duration of zero or
  // less completes the pass in one step.
  m_fPhase += m_fDuration > 0 ? passed * m_fPlaySpeed / m_fDuration : 1;
  m_fLastPlayTime = fNow;
  if (m_fPhase < 1) return true;
  switch (m_eTweenType) {
    case TweenType::TT_YOYO:
      // What the phase had beyond 1 is dropped. With the direction turned, phase 0 reads the curve
      // at 1, so the way back begins where the way there ended.
      Reset();
      m_bForaward = !m_bForaward;
      return true;
    case TweenType::TT_RESTART:
      Reset();
      return true;
    case TweenType::TT_ONCE:
      // Clearing comes before the event, so a callback may call Play again without having it
      // undone. The false keeps Show from drawing phase 0 over the corrected end.
      Clear();
      m_kCompleteEvent.Raise();
      return false;
  }
  return false;
}

void UT_SimpleAnimation::Show() {
  const auto between = [this](const engine::Vector3& start, const engine::Vector3& end,
                              const engine::Curve& curve) {
    // The way back reads the same curve from its end: phase 0.25 looks at 0.75. The clamp keeps a
    // curve that swings past 0 or 1 within start and end.
    return engine::Lerp(start, end, Clamp01(curve.At(m_bForaward ? m_fPhase : 1 - m_fPhase)));
  };
  engine::Transform& transform = GetTransform();
  if (m_bLocationTween)
    transform.SetLocalPosition(between(m_kStartLocation, m_kEndLocation, m_kLocationCurve));
  if (m_bScaleTween) transform.SetLocalScale(between(m_kStartScale, m_kEndScale, m_kScaleCurve));
  if (m_bRotateTween) transform.SetLocalAngles(between(m_kStartRotate, m_kEndRotate, m_kRotateCurve));
  const auto graphic = Get<engine::Graphic>();
  if (m_bAlphaTween && graphic) Fade(*graphic);
}

void UT_SimpleAnimation::Fade(engine::Graphic& graphic) {
  engine::Color color = graphic.GetColor();
  color.a = Clamp01(engine::Lerp(m_fStartAlpha, m_fEndAlpha, m_kAlphaCurve.At(m_fPhase)));
  graphic.SetColor(color);
  // A text also gets the opacity written into its content, as a whole number up to 255: 0.5 gives
  // 127.
  if (auto* text = dynamic_cast<engine::Text*>(&graphic))
    LC_ChatController::SetTextContentAlpha(text, text->Content(), static_cast<int32_t>(color.a * 255));
}

void Describe(engine::Class<UT_SimpleAnimation>& type) {
  using T = UT_SimpleAnimation;
  using enum T::TweenType;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Enum<TT_ONCE, TT_RESTART, TT_YOYO>()
      .Field<&T::m_bCorrect>()
      .Field<&T::m_fDuration>()
      .Field<&T::m_fDelay>()
      .Field<&T::m_eTweenType>()
      .Field<&T::m_fPlaySpeed>()
      .Field<&T::m_bLocationTween>()
      .Field<&T::m_kStartLocation>()
      .Field<&T::m_kEndLocation>()
      .Field<&T::m_kLocationCurve>()
      .Field<&T::m_bScaleTween>()
      .Field<&T::m_kStartScale>()
      .Field<&T::m_kEndScale>()
      .Field<&T::m_kScaleCurve>()
      .Field<&T::m_bRotateTween>()
      .Field<&T::m_kStartRotate>()
      .Field<&T::m_kEndRotate>()
      .Field<&T::m_kRotateCurve>()
      .Field<&T::m_bAlphaTween>()
      .Field<&T::m_fStartAlpha>()
      .Field<&T::m_fEndAlpha>()
      .Field<&T::m_kAlphaCurve>()
      .Field<&T::m_kCompleteEvent>("OnComplete")
      .Method<engine::Overload<>(&T::Play)>()
      .Method<engine::Overload<float>(&T::Play)>()
      .Method<&T::Stop>()
      .Method<&T::Clear>()
      .Method<&T::Reset>()
      .Method<&T::CorrectTween>()
      .Method<&T::AddCompleteCallback>()
      .Method<&T::RemoveCompleteCallback>();
}
