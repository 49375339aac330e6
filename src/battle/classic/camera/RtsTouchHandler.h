#pragma once

#include "engine/scene/Behaviour.h"

// Reads the fingers once a frame, for RtsCamera.
class RtsTouchHandler : public engine::Behaviour {
 public:
  // Those of the one that was made last; zero without any.
  static engine::Vector2 currentDragValue() { return self ? self->dragValue : engine::Vector2(); }
  static float currentScaleValue() { return self ? self->scaleValue : 0; }
  static float currentRotateValue() { return self ? self->rotateValue : 0; }

 private:
  void OnCreated() override { self = this; }
  void OnStep() override;
  void HandlerDrag();
  void HandlerScale();
  void HandlerRotate();

  static inline engine::Ref<RtsTouchHandler> self;
  engine::Vector2 dragValue;  // in inches, against one finger's movement
  float scaleValue = 0;       // negative while two fingers spread
  float rotateValue = 0;      // the degrees by which they turn
};
void Describe(engine::Class<RtsTouchHandler>& type);
