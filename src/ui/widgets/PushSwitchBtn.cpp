#include "ui/widgets/PushSwitchBtn.h"

#include <cmath>

#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"

using engine::Bind;

void PushSwitchBtn::OnStarted() {
  _barPosition();  // while it lies where the layout has it
  ClickEventBtn->Clicked.Add(Bind<&PushSwitchBtn::_onClick>(this));
}

engine::Vector3 PushSwitchBtn::_barPosition() {
  if (startPosX < 0) startPosX = std::abs(SwitchBar->GetTransform().LocalPosition().x);
  return {IsSwitchOn ? -startPosX : startPosX, 0, 0};
}

bool PushSwitchBtn::_showState() {
  if (BtnText) BtnText->SetContent(IsSwitchOn ? "ON" : "OFF");
  const bool hasImages = SwitchOffImg && SwitchOnImg;
  if (hasImages) {
    SwitchOffImg->Owner()->SetActive(!IsSwitchOn);
    SwitchOnImg->Owner()->SetActive(IsSwitchOn);
  }
  return BtnText || hasImages;
}

void PushSwitchBtn::_onClick() {
  IsSwitchOn = !IsSwitchOn;
  if (!_showState()) return;
  if (m_kSlide) m_kSlide->Kill();
  m_kSlide = &engine::Tweens::MoveLocal(&SwitchBar->GetTransform(), _barPosition(), MoveTime)
                  .OnCompleted(Bind<&PushSwitchBtn::_onArrived>(this));
}

void PushSwitchBtn::_onArrived() {
  const auto tell = OnSwitch;  // who hears of it may stop listening
  tell(IsSwitchOn);
}

void PushSwitchBtn::SetSwitchState(bool isOn) {
  if (m_kSlide) m_kSlide->Kill();
  IsSwitchOn = isOn;
  const engine::Vector3 side = _barPosition();
  SwitchBar->GetTransform().SetLocalPosition(_showState() ? side : engine::Vector3());
}

void Describe(engine::Class<PushSwitchBtn>& type) {
  using T = PushSwitchBtn;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Field<&T::SwitchOffImg>()
      .Field<&T::SwitchOnImg>()
      .Field<&T::BtnText>()
      .Field<&T::SwitchBar>()
      .Field<&T::ClickEventBtn>()
      .Field<&T::MoveTime>()
      .Field<&T::IsSwitchOn>()
      .Field<&T::OnSwitch>()
      .Property<&T::pro_SwitchState>()
      .Method<&T::SetSwitchState>()
      .Method<&T::AddClick>()
      .Method<&T::RemoveClick>();
}
