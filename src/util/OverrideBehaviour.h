#pragma once

#include "engine/scene/Behaviour.h"

// Compares by identity.
class OverrideBehaviour : public engine::Behaviour {
 public:
  virtual bool Equals(const engine::Object* other) const { return other == this; }
  virtual int32_t GetHashCode() const { return InstanceId(); }
};
