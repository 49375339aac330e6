#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/events/PointerEvents.h"

namespace engine {

class Image;
class Sprite;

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
  // The target's colour is multiplied with that of the state.
  const Color& StateColor(State state) const { return colors_[static_cast<int>(state)]; }
  void SetStateColor(State state, const Color& color);
  // None keeps the image's own.
  void SetStateSprite(State state, Sprite* sprite);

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
  template <State S>
  const Color& ColorOf() const {
    return StateColor(S);
  }
  template <State S>
  void SetColorOf(const Color& color) {
    SetStateColor(S, color);
  }
  template <State S>
  Held<Sprite> SpriteOf() const;
  template <State S>
  void SetSpriteOf(Held<Sprite> sprite);

  void Show();  // the present state

  bool interactable_ = true;
  bool isPressed_ = false, isUnderPointer_ = false;
  State shown_ = State::Normal;
  Look look_ = Look::Colors;
  Ref<Graphic> target_;
  Color colors_[4] = {
      {1, 1, 1, 1}, {0.96f, 0.96f, 0.96f, 1}, {0.78f, 0.78f, 0.78f, 1}, {0.78f, 0.78f, 0.78f, 0.5f}};
  Held<Sprite> sprites_[4];
};

}  // namespace engine
