#include "ui/widgets/UI_Utility_FollowTransform.h"

#include "app/GameMain.h"
#include "engine/core/Class.h"
#include "engine/ui/Canvas.h"
#include "render/camera/CA_GameCamera.h"

void UI_Utility_FollowTransform::SetTargetTransform(engine::Transform* kTarget) {
  m_kTargetTransform = kTarget;
  UpdatePos();
}

void UI_Utility_FollowTransform::Clear() {
  m_kTargetTransform = nullptr;
  m_kWorldOffset = m_kRelativeOffset = {};
}

void UI_Utility_FollowTransform::UpdatePos() {
  if (!m_kTargetTransform) return;
  const engine::Ref<engine::Camera> camera =
      followCamera ? followCamera : GameMain::Instance()->m_kMainCamera->GetCurCamera();
  const engine::Ref<engine::Canvas> canvas = Owner()->GetAbove<engine::Canvas>();
  if (!camera || !canvas) return;
  const engine::Vector3 point = camera->WorldToViewport(m_kTargetTransform->Position() + m_kWorldOffset);
  const engine::Vector2 size = canvas->Root()->Owner()->GetRect()->Size();
  Owner()->GetRect()->SetAnchoredPosition(
      {(point.x - 0.5f) * size.x + m_kRelativeOffset.x, (point.y - 0.5f) * size.y + m_kRelativeOffset.y});
}

void Describe(engine::Class<UI_Utility_FollowTransform>& type) {
  using T = UI_Utility_FollowTransform;
  type.Base<engine::UiPart>()
      .Field<&T::followCamera>()
      .Field<&T::m_kWorldOffset>()
      .Field<&T::m_kRelativeOffset>()
      .Property<&T::TargetTransform, &T::SetTargetTransform>()
      .AllowNil()
      .Method<&T::Clear>();
}
