#pragma once

#include "engine/scene/Component.h"

// The hit points of a unit in the demonstration of tactics.
class UnitHealth : public engine::Component {
 public:
  void ResetHealth() { currentHealth = startHealth; }

  float startHealth = 100;
  float currentHealth = 0;

 private:
  void OnCreated() override { ResetHealth(); }
};
void Describe(engine::Class<UnitHealth>& type);
