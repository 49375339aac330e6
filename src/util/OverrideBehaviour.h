#pragma once

#include "engine/scene/Behaviour.h"

// A base for behaviours that compare by identity. Nothing in the client uses it.
class OverrideBehaviour : public engine::Behaviour {
 public:
  virtual bool Equals(const engine::Object* other) const { return other == this; }
  virtual int32_t GetHashCode() const { return InstanceId(); }
};
