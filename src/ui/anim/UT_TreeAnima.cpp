/*
 * Shakes a tree by running two numbers of its material at once: the wind strength from oriValue to
 * tarValue, and a colour value along a curve. A new DoShake ends the tweens of the last one first,
 * so that two never write the same number.
 */
#include "ui/anim/UT_TreeAnima.h"

#include "engine/animation/TweenAnimation.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"

using engine::Tweens;

void UT_TreeAnima::DoShake() {
  if (!kRenderer) kRenderer = Get<engine::Renderer>();
  const engine::Ref<engine::Material> material = kRenderer->OwnMaterial();
  if (m_kWindTween) m_kWindTween->Kill(true);
  material->SetNumber("_WindEdgeMulti", oriValue);
  m_kWindTween = &Tweens::Number(material.Get(), "_WindEdgeMulti", tarValue, kTime)
                      .SetEase(Get<engine::TweenAnimation>()->curve);

  if (m_kColorTween) m_kColorTween->Kill(true);
  const auto& keys = colorShakeCurve.Keys();
  if (keys.empty()) return;
  const auto show = [this, material](float time) {
    // The tween may outlast the material, so the Ref is tested on each call.
    if (material) material->SetNumber("_ColorShake", colorShakeCurve.At(time));
  };
  show(0);
  // The curve's whole key range is fitted into kTime: keys from 0 to 2 with a kTime of 1 play at
  // double speed.
  m_kColorTween = &Tweens::Number(keys.front().time, keys.back().time, kTime, {this, show});
}

void Describe(engine::Class<UT_TreeAnima>& type) {
  using T = UT_TreeAnima;
  type.Base<engine::Behaviour>()
      .Field<&T::colorShakeCurve>()
      .Field<&T::tarValue>()
      .Field<&T::oriValue>()
      .Field<&T::kTime>()
      .Field<&T::kRenderer>()
      .Method<&T::DoShake>();
}
