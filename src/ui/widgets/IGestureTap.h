#pragma once

#include "engine/gestures/Gestures.h"

// For components that want the taps on their object; the scene hands them on.
class IGestureTap {
 public:
  virtual void OnTap(const engine::TapGesture& ges) = 0;

 protected:
  ~IGestureTap() = default;
};
