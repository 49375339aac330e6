#pragma once

#include "engine/scene/Behaviour.h"

// Destroys its object so many seconds after its start, even if that is hidden by then.
class DestroyInTime : public engine::Behaviour {
 public:
  float DTime = 3;

 private:
  void OnStarted() override;
};
void Describe(engine::Class<DestroyInTime>& type);
