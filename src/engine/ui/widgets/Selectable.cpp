#include "engine/ui/widgets/Selectable.h"

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Images.h"
#include "engine/ui/UiTree.h"

namespace engine {

void Selectable::SetInteractable(bool interactable) {
  interactable_ = interactable;
  Show();
}
bool Selectable::IsUsable() const {
  return interactable_ && IsActiveAndEnabled() && GroupsAllowUse();
}
void Selectable::SetGroupsAllowUse(bool allow) {
  if (std::exchange(groupsAllow_, allow) != allow) Show();
}

Graphic* Selectable::Target() const {
  return target_ ? target_ : Get<Graphic>();
}
void Selectable::SetTarget(Graphic* target) {
  target_ = target;
  Show();
}
void Selectable::SetLook(Look look) {
  look_ = look;
  Show();
}

Selectable::State Selectable::GetState() const {
  if (!interactable_ || !groupsAllow_) return State::Disabled;
  // A button springs back when the finger leaves it; what is dragged stays pressed.
  if (isPressed_ && (isUnderPointer_ || dynamic_cast<const DragHandler*>(this))) return State::Pressed;
  return isUnderPointer_ ? State::Highlighted : State::Normal;
}

void Selectable::Show() {
  if (!Owner()) return;  // still being read
  Graphic* target = Target();
  if (!target || look_ == Look::None) return;
  const int state = static_cast<int>(GetState());
  if (look_ == Look::Colors)
    target->SetTint(colors_[state]);
  else if (auto* image = dynamic_cast<Image*>(target))
    image->SetOverrideSprite(sprites_[state]);
}

void Selectable::Enter() {
  UiPart::Enter();
  Show();
}
void Selectable::Leave() {
  isPressed_ = isUnderPointer_ = false;
  Show();
  UiPart::Leave();
}
void Selectable::Join(UiNode& node) {
  node.selectable = this;
}

void Selectable::OnPointerDown(PointerEvent&) {
  isPressed_ = true;
  Show();
}
void Selectable::OnPointerUp(PointerEvent&) {
  isPressed_ = false;
  Show();
}
void Selectable::OnPointerEnter(PointerEvent&) {
  isUnderPointer_ = true;
  Show();
}
void Selectable::OnPointerExit(PointerEvent&) {
  isUnderPointer_ = false;
  Show();
}

void Describe(Class<Selectable>& type) {
  using S = Selectable;
  using State = S::State;
  using enum Selectable::Look;
  type.Base<UiPart>()
      .Scriptable()
      .Enum<None, Colors, Sprites>()
      .Field<&S::Interactable, &S::SetInteractable>()
      .Field<&S::target_>("Target")
      .Field<&S::GetLook, &S::SetLook>("Look")
      .Field<&S::ColorOf<State::Normal>, &S::SetColorOf<State::Normal>>("NormalColor")
      .Field<&S::ColorOf<State::Highlighted>, &S::SetColorOf<State::Highlighted>>("HighlightedColor")
      .Field<&S::ColorOf<State::Pressed>, &S::SetColorOf<State::Pressed>>("PressedColor")
      .Field<&S::ColorOf<State::Disabled>, &S::SetColorOf<State::Disabled>>("DisabledColor")
      .Field<&S::SpriteOf<State::Highlighted>, &S::SetSpriteOf<State::Highlighted>>("HighlightedSprite")
      .Field<&S::SpriteOf<State::Pressed>, &S::SetSpriteOf<State::Pressed>>("PressedSprite")
      .Field<&S::SpriteOf<State::Disabled>, &S::SetSpriteOf<State::Disabled>>("DisabledSprite")
      .Property<&S::IsUsable>();
}

}  // namespace engine
