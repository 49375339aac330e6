#pragma once

#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Slider.h"

// Chooses a number by a slider, by steps or by typing it. The slider may reach further than the number may.
class ExProgressBar : public engine::Behaviour {
 public:
  void SetInteractable(bool bInteractable) { TheSlider->SetInteractable(bInteractable); }
  bool isFocused() const { return TheInput && TheInput->IsFocused(); }

  void SetValueThreshold(float max, float threshold, float min, float step, float cur, bool isInteger);
  // The same without calling the listeners.
  void SetValueThresholdWithoutAction(float max, float threshold, float min, float step, float cur,
                                      bool isInteger);
  float GetCurValue() const { return TheSlider->Value(); }
  void SetCurValue(float fValue) { TheSlider->SetValue(fValue); }
  // Shows the value, and tells of it when it has changed since the last time.
  void Refresh(bool dispatchEvent);

  engine::Callback<void(float max, float min, float cur)> OnValueChange;

 private:
  friend void Describe(engine::Class<ExProgressBar>& type);

  void OnStarted() override;
  void _onSlider(float) { Refresh(true); }
  void _onPlus();
  void _onSub();
  void _onEndEdit(std::string kText);
  void _setStep(float max, float threshold, float step);
  void _setKind(float max, bool isInteger);

  // Set by the layout. Only the slider is required.
  engine::Ref<engine::Slider> TheSlider;
  engine::Ref<engine::Button> ThePlusBtn, TheSubBtn;
  engine::Ref<engine::InputField> TheInput;
  engine::Ref<engine::Text> TheMaxValueText;

  bool IsInteger = false;
  float theStep = 1;
  float theThresholdMax = 1;
  float oldSliderValue = -1;
};
