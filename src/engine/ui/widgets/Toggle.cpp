/*
 * Keeps a toggle's state, its graphic and its group in step. Changes through SetIsOn,
 * SetIsOnQuietly or a click pass through Toggle::Set, which asks the group, updates the graphic,
 * turns the other toggles off and then raises Changed. A group knows just the toggles that have
 * entered, since Enter adds them and Leave removes them.
 */
#include "engine/ui/widgets/Toggle.h"

#include <algorithm>

#include "engine/core/Class.h"

namespace engine {

void Toggle::Set(bool on, bool tells) {
  if (isOn_ == on) return;
  // The last toggle on can't be turned off while the group demands one.
  if (!on && group_ && IsActiveAndEnabled() && !group_->AllowsNone() && group_->TogglesOn().size() == 1)
    return;
  // Must come before SetOthersOff. With A on and B being set, the group then counts two, so A's
  // own Set(false) isn't refused.
  isOn_ = on;
  ShowOn();
  if (on && group_ && IsActiveAndEnabled()) group_->SetOthersOff(*this, tells);
  if (tells) Changed.Raise(on);
}

void Toggle::ShowOn() {
  if (onGraphic_) onGraphic_->SetEnabled(isOn_);
}
void Toggle::SetOnGraphic(Graphic* graphic) {
  onGraphic_ = graphic;
  ShowOn();
}

void Toggle::SetGroup(ToggleGroup* group) {
  if (group_) group_->Remove(*this);
  group_ = group;
  if (group_ && IsActiveAndEnabled()) group_->Add(*this);
}

void Toggle::Enter() {
  Selectable::Enter();
  if (group_) group_->Add(*this);
  // The field may have been written without Set, so the graphic catches up here.
  ShowOn();
}
void Toggle::Leave() {
  if (group_) group_->Remove(*this);
  Selectable::Leave();
}

void Toggle::OnPointerClick(PointerEvent&) {
  if (IsUsable()) SetIsOn(!isOn_);
}

// ---------------------------------------------------------------- groups

void ToggleGroup::Add(Toggle& toggle) {
  if (std::ranges::count(toggles_, Ref<Toggle>(&toggle))) return;
  // Asked before the newcomer is in the list, or it would count itself and be turned off.
  const bool wasOn = AnyOn();
  toggles_.emplace_back(&toggle);
  if (wasOn && toggle.IsOn()) toggle.SetIsOn(false);  // who is there already stays on
}
void ToggleGroup::Remove(Toggle& toggle) {
  std::erase(toggles_, &toggle);
}

bool ToggleGroup::AnyOn() const {
  return std::ranges::any_of(toggles_, [](const Ref<Toggle>& toggle) { return toggle && toggle->IsOn(); });
}
std::vector<Ref<Toggle>> ToggleGroup::TogglesOn() const {
  std::vector<Ref<Toggle>> on;
  std::ranges::copy_if(toggles_, std::back_inserter(on),
                       [](const Ref<Toggle>& toggle) { return toggle && toggle->IsOn(); });
  return on;
}

void ToggleGroup::SetOthersOff(const Toggle& on, bool tells) {
  // TogglesOn returns a copy, so handlers of Changed may alter the group during the loop.
  for (const Ref<Toggle>& toggle : TogglesOn())
    if (toggle && toggle != &on) toggle->Set(false, tells);
}
void ToggleGroup::SetAllOff() {
  // Lifts the rule for the moment, otherwise the last toggle would refuse to go off.
  const bool allowed = std::exchange(allowsNone_, true);
  for (const Ref<Toggle>& toggle : TogglesOn())
    if (toggle) toggle->SetIsOn(false);
  allowsNone_ = allowed;
}

void Describe(Class<Toggle>& type) {
  type.Base<Selectable>()
      .Scriptable()
      .Field<&Toggle::isOn_>("IsOn")
      .Field<&Toggle::OnGraphic, &Toggle::SetOnGraphic>()
      .Field<&Toggle::Group, &Toggle::SetGroup>()
      .Field<&Toggle::Changed>()
      .Property<&Toggle::IsOn, &Toggle::SetIsOn>()  // for scripts; templates write the field
      .Method<&Toggle::SetIsOn>()
      .Method<&Toggle::SetIsOnQuietly>();
}
void Describe(Class<ToggleGroup>& type) {
  type.Base<UiPart>()
      .Scriptable()
      .Field<&ToggleGroup::AllowsNone, &ToggleGroup::SetAllowsNone>()
      .Property<&ToggleGroup::AnyOn>()
      .Property<&ToggleGroup::TogglesOn>()
      .Method<&ToggleGroup::SetAllOff>();
}

}  // namespace engine
