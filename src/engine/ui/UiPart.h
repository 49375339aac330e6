#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/RectTransform.h"

namespace engine {

class Canvas;

// Whatever takes part in a user interface: it lies in a rectangle below a canvas.
class UiPart : public Behaviour {
 public:
  RectTransform& GetRect() const { return static_cast<RectTransform&>(GetTransform()); }
  // The nearest one on this object or above, or null.
  Canvas* GetCanvas() const;
  // Whether the groups and selectable widgets above let it be used.
  bool GroupsAllowUse() const;

  // Rises with every part that comes or goes.
  static uint32_t Changes();

 protected:
  void Enter() override;
  void Leave() override;
  // The layout pass found another size, or the part came into being.
  virtual void OnResized() {}

 private:
  friend class UiTree;
  friend void Describe(Class<UiPart>& type);
  virtual void Resized() { OnResized(); }  // what the toolkit's own classes do around the hook
  bool NeedsRect() const override { return true; }
};

}  // namespace engine
