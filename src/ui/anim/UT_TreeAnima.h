#pragma once

#include "engine/animation/Tween.h"
#include "engine/graphics/Renderer.h"
#include "engine/scene/Behaviour.h"

// Shakes a tree. The way there and back is the curve of the TweenAnimation on the same object.
class UT_TreeAnima : public engine::Behaviour {
 public:
  void DoShake();

  engine::Curve colorShakeCurve;            // of the material's "_ColorShake"
  float tarValue = 74, oriValue = 70;       // of its "_WindEdgeMulti"
  float kTime = 1;                          // in seconds
  engine::Ref<engine::Renderer> kRenderer;  // unless set, the one on the same object

 private:
  friend void Describe(engine::Class<UT_TreeAnima>& type);
  engine::Ref<engine::Tween> m_kWindTween, m_kColorTween;
};
