#include "ui/anim/UI_Animation.h"

#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"

using engine::Tween;
using engine::Tweens;

Tween& UI_PanelAnimation::_start(Kind eKind, const Step& kStep) {
  engine::Transform* panel = &GetTransform();
  Tween& tween = eKind == Kind::Move ? Tweens::MoveLocal(panel, kStep.ToXYZ, kStep.DurationTime)
                 : eKind == Kind::Scale
                     ? Tweens::Scale(panel, kStep.ToXYZ, kStep.DurationTime)
                     : Tweens::Turn(panel, kStep.ToXYZ, kStep.DurationTime, Tweens::Way::AsGiven);
  tween.SetDelay(kStep.DelayTime).SetEase(kStep.EaseType).SetLoops(kStep.LoopVector, kStep.LoopType);
  return kStep.BackPlay && eKind != Kind::Rotate ? tween.From() : tween;
}

void UI_PanelAnimation::_playEnter() {
  ++m_iPlay;
  enterMove.Over = enterRotate.Over = enterScale.Over = false;
  _enter(Kind::Move, enterMove);
  _enter(Kind::Rotate, enterRotate);
  _enter(Kind::Scale, enterScale);
  if (!enterMove.m_bPlays && !enterRotate.m_bPlays && !enterScale.m_bPlays) LoopAnim();
}

void UI_PanelAnimation::_enter(Kind eKind, Step& kStep) {
  if (!kStep.m_bPlays) return;
  kStep.LoopVector = kStep.LoopType == Tween::Repeat::BackAndForth ? 2 : 1;
  _start(eKind, kStep).OnKilled({this, [this, &kStep, play = m_iPlay] {
                                   if (play != m_iPlay) return;
                                   kStep.Over = true;
                                   const auto isDone = [](const Step& step) {
                                     return step.Over == step.m_bPlays;
                                   };
                                   if (isDone(enterMove) && isDone(enterRotate) && isDone(enterScale))
                                     LoopAnim();
                                 }});
}

void UI_PanelAnimation::LoopAnim() {
  _loop(Kind::Move, loopMove);
  _loop(Kind::Rotate, loopRotate);
  _loop(Kind::Scale, loopScale);
}

void UI_PanelAnimation::_loop(Kind eKind, const Step& kStep) {
  if (!kStep.m_bPlays) return;
  const engine::Ref<Tween> tween = &_start(eKind, kStep);
  tween->OnStep({this, [this, tween] {
                   if (animKill > 0) tween->Kill();
                 }});
}

void UI_Animation::OnStarted() {
  if (m_bPlayInStart) PlayAnimation();
}

void UI_Animation::PlayAnimation() {
  Tweens::KillAll();
  _playEnter();
}

template <UI_PanelAnimation::Step UI_PanelAnimation::* step, auto part>
void UI_PanelAnimation::_describe(engine::Class<UI_PanelAnimation>& type, const std::string& name) {
  type.Field<&UI_PanelAnimation::_get<step, part>, &UI_PanelAnimation::_set<step, part>>(name);
}

template <UI_PanelAnimation::Step UI_PanelAnimation::* step>
void UI_PanelAnimation::_describe(engine::Class<UI_PanelAnimation>& type, const std::string& name) {
  _describe<step, &Step::m_bPlays>(type, name);
  _describe<step, &Step::BackPlay>(type, name + "BackPlay");
  _describe<step, &Step::DurationTime>(type, name + "DurationTime");
  _describe<step, &Step::DelayTime>(type, name + "DelayTime");
  _describe<step, &Step::ToXYZ>(type, name + "ToXYZ");
  _describe<step, &Step::EaseType>(type, name + "EaseType");
  _describe<step, &Step::LoopType>(type, name + "LoopType");
  _describe<step, &Step::LoopVector>(type, name + "LoopVector");
}

void Describe(engine::Class<UI_PanelAnimation>& type) {
  using T = UI_PanelAnimation;
  type.Base<engine::Behaviour>().Field<&T::animKill>();
  T::_describe<&T::enterMove>(type, "enterMove");
  T::_describe<&T::enterRotate>(type, "enterRotate");
  T::_describe<&T::enterScale>(type, "enterScale");
  T::_describe<&T::loopMove>(type, "loopMove");
  T::_describe<&T::loopRotate>(type, "loopRotate");
  T::_describe<&T::loopScale>(type, "loopScale");
}

void Describe(engine::Class<UI_Animation>& type) {
  using T = UI_Animation;
  type.Base<UI_PanelAnimation>().Field<&T::m_bPlayInStart>().Method<&T::PlayAnimation>();
}

void Describe(engine::Class<UIAnimEditorPanel>& type) {
  type.Base<UI_PanelAnimation>();
}
