#include "ui/anim/Movers.h"

#include <cmath>

#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"

using engine::Clock;
using engine::Vector3;

void UI_PosMoveAnim::OnStep() {
  GetRect().SetAnchoredPosition(engine::Lerp(PosStart, PosTo, static_cast<float>(t - std::trunc(t))));
  t += AnimSpeed * Clock::Delta();
}

void Rotate::OnStep() {
  const Vector3 axis = m_eRotateType == ROTATE::UP ? Vector3::Up() : Vector3::Forward();
  engine::Transform& transform = GetTransform();
  transform.SetRotation(engine::Quaternion::AngleAxis(m_rotateSpeed * Clock::Delta(), axis) *
                        transform.Rotation());
}

void PlayAllTween::PlayTween() {
  target->SetActive(!toggle->IsOn());
  tween->Stop();
  tween->Play();
}

void UI_ButtonRotate::OnPointerClick(engine::PointerEvent&) {
  m_fStartTime = UT_TimeManager::Instance()->GetProcessTime();
}

void UI_ButtonRotate::OnStep() {
  if (m_fStartTime <= 0) return;
  if (UT_TimeManager::Instance()->GetProcessTime() < m_fStartTime + 1)
    m_kTragetImage->GetTransform().Turn({0, 0, -10});
  else
    m_fStartTime = 0;
}

void Describe(engine::Class<UI_PosMoveAnim>& type) {
  type.Base<engine::UiPart>().Field<&UI_PosMoveAnim::PosTo>().Field<&UI_PosMoveAnim::AnimSpeed>();
}
void Describe(engine::Class<Rotate>& type) {
  using enum Rotate::ROTATE;
  type.Base<engine::Behaviour>()
      .Enum<FORWARD, UP>()
      .Field<&Rotate::m_eRotateType>()
      .Field<&Rotate::m_rotateSpeed>();
}
void Describe(engine::Class<PlayAllTween>& type) {
  type.Base<engine::Component>()
      .Field<&PlayAllTween::tween>()
      .Field<&PlayAllTween::target>()
      .Field<&PlayAllTween::toggle>()
      .Method<&PlayAllTween::PlayTween>();
}
void Describe(engine::Class<UI_ButtonRotate>& type) {
  type.Base<engine::UiPart>().Field<&UI_ButtonRotate::m_kTragetImage>();
}
