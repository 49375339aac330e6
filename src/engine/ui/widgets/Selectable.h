#pragma once

#include "engine/graphics/Sprite.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/events/PointerEvents.h"

namespace engine {

// The base of everything that is pressed: it shows its state on a graphic. Overrides of the handlers call the
// base for that.
class Selectable : public UiPart,
                   public PointerDownHandler,
                   public PointerUpHandler,
                   public PointerEnterHandler,
                   public PointerExitHandler {
 public:
  enum class Look { None, Colors, Sprites };
  enum class State { Normal, Highlighted, Pressed, Disabled };

  // The own flag; IsUsable also asks the groups above.
  bool Interactable() const { return interactable_; }
  void SetInteractable(bool interactable);
  bool IsUsable() const;

  // Null: the graphic on the same object.
  Graphic* Target() const;
  void SetTarget(Graphic* target);
  Look GetLook() const { return look_; }
  void SetLook(Look look);

  State GetState() const;

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerEnter(PointerEvent& event) override;
  void OnPointerExit(PointerEvent& event) override;

 protected:
  void Enter() override;
  void Leave() override;

 private:
  friend class UiTree;
  friend void Describe(Class<Selectable>& type);

  void Join(UiNode& node) override;
  void SetGroupsAllowUse(bool allow);
  void Show();  // the present state

  // What templates set for each state.
  template <State S>
  const Color& ColorOf() const {
    return colors_[static_cast<int>(S)];
  }
  template <State S>
  void SetColorOf(const Color& color) {
    colors_[static_cast<int>(S)] = color;
    Show();
  }
  template <State S>
  Sprite* SpriteOf() const {
    return sprites_[static_cast<int>(S)];
  }
  template <State S>
  void SetSpriteOf(Sprite* sprite) {
    sprites_[static_cast<int>(S)] = sprite;
    Show();
  }

  bool interactable_ = true;
  bool groupsAllow_ = true;
  bool isPressed_ = false, isUnderPointer_ = false;
  Look look_ = Look::Colors;
  Ref<Graphic> target_;
  // By state. The target's colour is multiplied with the state's; a sprite is shown in place of its own.
  Color colors_[4] = {
      {1, 1, 1, 1}, {0.96f, 0.96f, 0.96f, 1}, {0.78f, 0.78f, 0.78f, 1}, {0.78f, 0.78f, 0.78f, 0.5f}};
  Held<Sprite> sprites_[4];
};

}  // namespace engine
