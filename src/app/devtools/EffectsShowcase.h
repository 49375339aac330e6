#pragma once

#include "engine/scene/SceneObject.h"

class Rts_AnimationBase;

// For the developers' screen of effects: drives those of them that only code can start.
class EffectsShowcase : public engine::Behaviour {
 private:
  friend void Describe(engine::Class<EffectsShowcase>& type);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateStep() override;
  engine::Task Run();

  engine::Ref<engine::Transform> m_kSpriteSpot, m_kFigureSpot, m_kMuzzle;
  engine::Ref<engine::SceneObject> m_kShell;  // a template
  engine::Ref<Rts_AnimationBase> m_kSprite, m_kFigure;
};
