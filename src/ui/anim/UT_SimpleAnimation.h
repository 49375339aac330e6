#pragma once

#include "engine/animation/Curve.h"
#include "engine/scene/Behaviour.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/events/WidgetEvent.h"

// Moves, scales, turns and fades its object along curves, once or again and again.
class UT_SimpleAnimation : public engine::Behaviour {
 public:
  enum class TweenType {
    TT_ONCE = 0,
    TT_RESTART = 1,
    TT_YOYO = 2  // there and back
  };

  void Play();
  void Play(float fDelay);
  void Stop();   // playing on jumps ahead by the time between
  void Clear();  // stops, and begins anew when it is played
  void Reset();
  void CorrectTween();  // goes to where it ends; the opacity stays
  void AddCompleteCallback(const engine::Callback<void()>& kCallback,
                           const engine::Callback<void()>& kLuaCallback);
  void RemoveCompleteCallback(const engine::Callback<void()>& kCallback,
                              const engine::Callback<void()>& kLuaCallback);

  bool m_bCorrect = false;  // else the last frame before the end stays
  float m_fDuration = 1;    // of one pass, in seconds
  float m_fDelay = 0;
  TweenType m_eTweenType = TweenType::TT_YOYO;
  float m_fPlaySpeed = 1;

  bool m_bLocationTween = false;
  engine::Vector3 m_kStartLocation, m_kEndLocation;
  engine::Curve m_kLocationCurve;
  bool m_bScaleTween = false;
  engine::Vector3 m_kStartScale = engine::Vector3::One(), m_kEndScale = engine::Vector3::One();
  engine::Curve m_kScaleCurve;
  bool m_bRotateTween = false;
  engine::Vector3 m_kStartRotate, m_kEndRotate;
  engine::Curve m_kRotateCurve;
  bool m_bAlphaTween = false;
  float m_fStartAlpha = 1, m_fEndAlpha = 1;
  engine::Curve m_kAlphaCurve;

  engine::WidgetEvent<> m_kCompleteEvent;

 private:
  friend void Describe(engine::Class<UT_SimpleAnimation>& type);

  void OnStep() override;
  bool Advance(double fNow);  // false when nothing is to be shown
  void Show();
  void Fade(engine::Graphic& graphic);

  bool m_bPlay = false;
  float m_fPhase = 0;  // of a pass, from 0 to 1
  bool m_bForaward = true;
  double m_fLastPlayTime = 0;
  double m_fStartPlayTime = 0;
};
