#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"

// A switch whose bar slides to the other side. It shows its state by a label, by two images or by both.
class PushSwitchBtn : public engine::Behaviour {
 public:
  // Switches without the animation and without calling OnSwitch.
  void SetSwitchState(bool isOn);
  bool pro_SwitchState() const { return IsSwitchOn; }
  // Whether it takes taps.
  void AddClick() { ClickEventBtn->SetEnabled(true); }
  void RemoveClick() { ClickEventBtn->SetEnabled(false); }

  // When the bar has arrived after a tap.
  engine::Callback<void(bool isOn)> OnSwitch;

 private:
  friend void Describe(engine::Class<PushSwitchBtn>& type);

  void OnStarted() override;
  void _onClick();
  void _onArrived();
  bool _showState();  // false when there is nothing to show it by
  engine::Vector3 _barPosition();

  // From the layout.
  engine::Ref<engine::Image> SwitchOffImg, SwitchOnImg, SwitchBar;
  engine::Ref<engine::Text> BtnText;
  engine::Ref<engine::Button> ClickEventBtn;

  float MoveTime = 0.3f;
  float startPosX = -1;  // of the bar, from the middle; below 0 until it was looked up
  bool IsSwitchOn = true;
  engine::Ref<engine::Tween> m_kSlide;
};
