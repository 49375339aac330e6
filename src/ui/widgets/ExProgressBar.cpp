#include "ui/widgets/ExProgressBar.h"

#include <algorithm>
#include <cmath>

#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/ui/Images.h"
#include "ui/helpers/UI_Helper.h"

using engine::Bind;
using engine::ExactText;

void ExProgressBar::OnStarted() {
  if (const auto image = TheSlider->Owner()->GetBelow<engine::Image>(true))
    image->SetKind(engine::Image::Kind::Sliced);
  TheSlider->Changed.Add(Bind<&ExProgressBar::_onSlider>(this));
  if (TheInput) TheInput->Ended.Add(Bind<&ExProgressBar::_onEndEdit>(this));
  if (ThePlusBtn) ThePlusBtn->Clicked.Add(Bind<&ExProgressBar::_onPlus>(this));
  if (TheSubBtn) TheSubBtn->Clicked.Add(Bind<&ExProgressBar::_onSub>(this));
  Refresh(true);
}

void ExProgressBar::Refresh(bool dispatchEvent) {
  if (TheSlider->Value() > theThresholdMax) TheSlider->SetValue(theThresholdMax);
  const float value = TheSlider->Value();
  if (TheInput) {
    const bool isWhole = TheInput->GetContentType() == engine::InputField::ContentType::Integer;
    TheInput->SetContent(ExactText(isWhole ? std::ceil(value) : value));
  }
  // Kept first: who hears of it may set another value.
  const bool isNew = std::exchange(oldSliderValue, value) != value;
  if (!dispatchEvent || !isNew) return;
  const auto tell = OnValueChange;  // who hears of it may also stop listening
  tell(TheSlider->Max(), TheSlider->Min(), value);
}

void ExProgressBar::SetValueThreshold(float max, float threshold, float min, float step, float cur,
                                      bool isInteger) {
  _setStep(max, threshold, step);
  TheSlider->SetMax(max);
  TheSlider->SetMin(min);
  TheSlider->SetValue(cur);
  _setKind(max, isInteger);
}

void ExProgressBar::SetValueThresholdWithoutAction(float max, float threshold, float min, float step,
                                                   float cur, bool isInteger) {
  _setStep(max, threshold, step);
  TheSlider->SetRangeQuietly(min, max, isInteger, std::min(cur, theThresholdMax));
  _setKind(max, isInteger);
}

void ExProgressBar::_setStep(float max, float threshold, float step) {
  theThresholdMax = std::min(max, threshold);
  theStep = std::max(0.01f, step);
}

void ExProgressBar::_setKind(float max, bool isInteger) {
  TheSlider->SetWholeNumbers(isInteger);
  TheSlider->SetEnabled(theThresholdMax > 0);
  if (isInteger && TheInput) TheInput->SetContentType(engine::InputField::ContentType::Integer);
  IsInteger = isInteger;
  Refresh(false);
  if (TheMaxValueText) TheMaxValueText->SetContent("/" + UI_Helper::GetAssetCount(max));
}

void ExProgressBar::_onPlus() {
  if (theThresholdMax <= 0) return;
  const float value = TheSlider->Value();
  TheSlider->SetValue(theStep > theThresholdMax - value ? theThresholdMax : value + theStep);
  Refresh(true);
}

void ExProgressBar::_onSub() {
  if (theThresholdMax <= 0) return;
  const float value = TheSlider->Value();
  TheSlider->SetValue(value < theStep ? 0 : value - theStep);
  Refresh(true);
}

void ExProgressBar::_onEndEdit(std::string kText) {
  const auto number = engine::ReadNumber<float>(kText);
  if (number && !std::isnan(*number)) TheSlider->SetValue(*number);
  TheInput->SetContent(ExactText(std::ceil(TheSlider->Value())));
}

void Describe(engine::Class<ExProgressBar>& type) {
  using T = ExProgressBar;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Field<&T::TheSlider>()
      .Field<&T::ThePlusBtn>()
      .Field<&T::TheSubBtn>()
      .Field<&T::TheInput>()
      .Field<&T::TheMaxValueText>()
      .Field<&T::IsInteger>()
      .Field<&T::theStep>()
      .Field<&T::theThresholdMax>()
      .Field<&T::OnValueChange>()
      .Property<&T::isFocused>()
      .Method<&T::SetInteractable>()
      .Method<&T::SetValueThreshold>()
      .Method<&T::SetValueThresholdWithoutAction>()
      .Method<&T::GetCurValue>()
      .Method<&T::SetCurValue>()
      .Method<&T::Refresh>();
}
