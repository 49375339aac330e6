// Tweens and sequences that are set up in layouts.
#include "app/GameMain.h"
#include "engine/animation/TweenAnimation.h"
#include "engine/timeline/TweenEvents.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "ui/helpers/UI_Helper.h"

using engine::Ref;
using engine::SceneObject;
using engine::Sequence;
using engine::TweenAnimation;

// ---------------------------------------------------------------- tweens

static Ref<TweenAnimation> TweenOf(const SceneObject* obj) {
  return obj ? obj->Get<TweenAnimation>() : nullptr;
}

static void Restart(TweenAnimation& tween, float delay) {
  if (tween.delay != delay) {
    tween.delay = delay;
    tween.Kill();
    tween.Rebuild();
  }
  tween.Restart();
}

void UI_Helper::PlayTween(SceneObject* obj, float delay) {
  const Ref<TweenAnimation> tween = TweenOf(obj);
  if (!tween) return;
  tween->delay = delay;
  tween->Restart();
}

void UI_Helper::PlayChildTween(SceneObject* obj, float delay) {
  if (const Ref<TweenAnimation> tween = obj ? obj->GetBelow<TweenAnimation>() : nullptr)
    Restart(*tween, delay);
}

void UI_Helper::KillTween(SceneObject* obj) {
  if (const Ref<TweenAnimation> tween = TweenOf(obj)) tween->Kill();
}

void UI_Helper::PlayTweenByName(SceneObject* obj, float delay, const std::string& name) {
  if (!obj) return;
  for (const Ref<TweenAnimation>& tween : obj->GetAllBelow<TweenAnimation>())
    if (tween && tween->id == name) Restart(*tween, delay);
}

void UI_Helper::PlayTweenForLoopScroll(SceneObject* obj, float /*delay*/) {
  if (!obj || !obj->Get<engine::GridGroup>()) return;
  float step = 0;
  const std::vector<engine::Transform*> cells = obj->GetTransform().Children();
  for (size_t i = 0; i < cells.size(); ++i) {
    SceneObject* cell = cells[i]->Owner();
    if (!cell->ActiveSelf()) continue;
    if (const Ref<TweenAnimation> first = i == 0 ? TweenOf(cell) : nullptr) step = first->delay;
    PlayTween(cell, step * static_cast<float>(i));
  }
}

void UI_Helper::TweenAnimationPlayLua(SceneObject* go, bool bForward) {
  const Ref<TweenAnimation> tween = TweenOf(go);
  if (!tween) return;
  if (bForward)
    tween->Play();
  else
    tween->PlayBackwards();
}

// ---------------------------------------------------------------- sequences

void UI_Helper::SetColorForEvent(SceneObject* obj, const engine::Color& from, const engine::Color& to) {
  if (!obj) return;
  for (const Ref<engine::ColorEvent>& event : obj->GetAllBelow<engine::ColorEvent>()) {
    event->from = from;
    event->to = to;
  }
}

void UI_Helper::_PlaySequence(SceneObject* obj) {
  if (!obj) return;
  for (const Ref<Sequence>& sequence : obj->GetAll<Sequence>())
    if (sequence) sequence->Play();
}

void UI_Helper::_PlayChildSequence(SceneObject* obj) {
  if (!obj) return;
  for (const Ref<Sequence>& sequence : obj->GetAllBelow<Sequence>())
    if (sequence) sequence->Play();
}

engine::Task UI_Helper::PlayerSequence(Ref<SceneObject> obj, float delay) {
  co_await engine::Seconds(delay);
  _PlaySequence(obj);
}
engine::Task UI_Helper::PlayerChildSequence(Ref<SceneObject> obj, float delay) {
  co_await engine::Seconds(delay);
  _PlayChildSequence(obj);
}

void UI_Helper::PlaySequence(SceneObject* obj, float delay) {
  GameMain::Instance()->RunTask(PlayerSequence(obj, delay));
}
void UI_Helper::PlayChildSequence(SceneObject* obj, float delay) {
  GameMain::Instance()->RunTask(PlayerChildSequence(obj, delay));
}
void UI_Helper::PlaySequenceNoDelay(SceneObject* obj) {
  _PlayChildSequence(obj);
}

void UI_Helper::StopSequence(SceneObject* obj) {
  if (const Ref<Sequence> sequence = obj ? obj->Get<Sequence>() : nullptr) sequence->Stop();
}
void UI_Helper::StopChildSequence(SceneObject* obj) {
  if (!obj) return;
  for (const Ref<Sequence>& sequence : obj->GetAllBelow<Sequence>())
    if (sequence) sequence->Stop();
}

void UI_Helper::ClearSequenceSnapshots(Sequence* sequence) {
  if (sequence) sequence->ClearSnapshots();
}
