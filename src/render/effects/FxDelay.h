#pragma once

#include "engine/scene/Behaviour.h"

// Hides all that lies below its object for a time after it was created.
class FxDelay : public engine::Behaviour {
 public:
  // At any depth, but not its own object.
  void SetAllChildActive(bool active);

 private:
  friend void Describe(engine::Class<FxDelay>& type);

  void OnCreated() override;

  float delayTime = 0.5f;
};
