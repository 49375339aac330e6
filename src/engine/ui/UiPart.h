#pragma once

#include <limits>

#include "engine/scene/Behaviour.h"
#include "engine/scene/RectTransform.h"

namespace engine {

class Canvas;
struct UiNode;

// Whatever takes part in a user interface: it lies in a rectangle below a canvas.
class UiPart : public Behaviour {
 public:
  RectTransform& GetRect() const { return static_cast<RectTransform&>(GetTransform()); }
  // The nearest one on this object or above, or null.
  Canvas* GetCanvas() const;
  // Whether every canvas group above is interactable.
  bool GroupsAllowUse() const;

 protected:
  // The toolkit's own work when the part is switched on and off; an override calls its base.
  void Enter() override;
  void Leave() override;
  // Found in the layout pass: the rectangle has another size, or the part is new.
  virtual void OnResized() {}

 private:
  friend class UiTree;
  friend void Describe(Class<UiPart>& type);

  bool NeedsRect() const override { return true; }
  virtual void Resized() { OnResized(); }
  // Enters itself into the canvas's node for its object.
  virtual void Join(UiNode&) {}

  Vector2 seenSize_{std::numeric_limits<float>::quiet_NaN(), 0};
};

}  // namespace engine
