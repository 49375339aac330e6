#pragma once

#include <vector>

#include "engine/ui/events/WidgetEvent.h"
#include "engine/ui/widgets/Selectable.h"

namespace engine {

class ToggleGroup;

// A switch that shows a graphic while it is on.
class Toggle : public Selectable, public PointerClickHandler {
 public:
  // Raised only when the state changes.
  WidgetEvent<bool> Changed;

  bool IsOn() const { return isOn_; }
  void SetIsOn(bool on) { Set(on, true); }
  void SetIsOnQuietly(bool on) { Set(on, false); }

  Graphic* OnGraphic() const { return onGraphic_; }
  void SetOnGraphic(Graphic* graphic);
  ToggleGroup* Group() const { return group_; }
  void SetGroup(ToggleGroup* group);

  void OnPointerClick(PointerEvent& event) override;

 private:
  friend class ToggleGroup;
  friend void Describe(Class<Toggle>& type);
  void Enter() override;
  void Leave() override;
  void Set(bool on, bool tells);
  void ShowOn();

  bool isOn_ = false;
  Ref<Graphic> onGraphic_;
  Ref<ToggleGroup> group_;
};

// At most one of its toggles is on.
class ToggleGroup : public UiPart {
 public:
  // Whether all may be off.
  bool AllowsNone() const { return allowsNone_; }
  void SetAllowsNone(bool allows) { allowsNone_ = allows; }

  bool AnyOn() const;
  std::vector<Ref<Toggle>> TogglesOn() const;
  void SetAllOff();
  const std::vector<Ref<Toggle>>& Toggles() const { return toggles_; }

 private:
  friend class Toggle;
  friend void Describe(Class<ToggleGroup>& type);
  void Add(Toggle& toggle);
  void Remove(Toggle& toggle);
  void SetOthersOff(const Toggle& on, bool tells);

  bool allowsNone_ = false;
  std::vector<Ref<Toggle>> toggles_;  // active ones
};

}  // namespace engine
