#pragma once

#include "engine/graphics/PaintedRenderer.h"

namespace engine {

// What particles, lines and trails have in common: they need no material to show, and they may move on by
// themselves in each frame.
class EffectRenderer : public PaintedRenderer {
 public:
  // Without a material: whether it adds light, like fire, or covers what lies behind it, like smoke.
  bool IsAdditive() const { return isAdditive_; }

 protected:
  const Material& MaterialOrDefault() const;

  // While that is on, Advance is called in each frame, after the late steps and before the drawing.
  void SetAdvancing(bool advancing);
  virtual void Advance(float /*seconds*/) {}

 private:
  friend void Describe(Class<EffectRenderer>& type);

  void OnFrame();

  bool isAdditive_ = false;
};

}  // namespace engine
