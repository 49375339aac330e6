#include "render/camera/CA_GameCamera.h"

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"

using engine::Camera;
using engine::Ref;
using enum CA_GameCamera::ControllerType;

static constexpr CA_GameCamera::ControllerType controlledTypes[] = {CT_MAINCITY, CT_WORLD, CT_WORLDMAP};

void CA_GameCamera::SetCameraControllerType(ControllerType eType) {
  for (const ControllerType each : controlledTypes) {
    const Ref<CA_Controller_Base> controller = GetCameraController(each);
    if (!controller) continue;
    controller->SetEnabled(each == eType);
    controller->Owner()->SetActive(each == eType);
  }
  if (const Ref<CA_Controller_Base> controller = GetCameraController(eType)) controller->EnableMove();
  m_eControllerType = eType;
  ShowScene();
}

void CA_GameCamera::SetCameraControllerTypeAllDisable() {
  for (const ControllerType each : controlledTypes)
    if (const Ref<CA_Controller_Base> controller = GetCameraController(each))
      controller->Owner()->SetActive(false);
}

Ref<CA_Controller_Base> CA_GameCamera::GetCameraController(ControllerType eType) const {
  Ref<Camera> camera;
  if (eType == CT_MAINCITY) camera = m_kCityCamera;
  if (eType == CT_WORLD) camera = m_kWorldCamera;
  if (eType == CT_WORLDMAP) camera = m_kMapCamera;
  return camera ? camera->Get<CA_Controller_Base>() : nullptr;
}

Ref<Camera> CA_GameCamera::GetCurCamera() const {
  if (m_eControllerType == CT_WORLDMAP) return m_kMapCamera;
  return m_eControllerType == CT_WORLD ? m_kWorldCamera : m_kCityCamera;
}

void CA_GameCamera::HideScene() {
  if (const Ref<Camera> camera = GetCurCamera()) camera->SetLayers(0);
}
void CA_GameCamera::ShowScene() {
  if (const Ref<Camera> camera = GetCurCamera()) camera->SetLayers(CullingMask);
}

void Describe(engine::Class<CA_GameCamera>& type) {
  using T = CA_GameCamera;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kCityCamera>()
      .Field<&T::m_kWorldCamera>()
      .Field<&T::m_kMapCamera>();
}
