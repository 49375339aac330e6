#pragma once

#include "engine/scene/Behaviour.h"

// Destroys its object in the first of its steps after its life time.
class Effect_AutoDestory : public engine::Behaviour {
 public:
  float m_fLifeTime = 0;

 private:
  void OnStarted() override;
  void OnStep() override;

  double m_fStartTime = 0;
};
void Describe(engine::Class<Effect_AutoDestory>& type);
