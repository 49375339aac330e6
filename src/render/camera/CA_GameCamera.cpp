#include "render/camera/CA_GameCamera.h"

#include "engine/core/Class.h"
#include "engine/scene/SceneObject.h"
#include "util/LC_Helper.h"

using engine::Camera;
using engine::Ref;

void CA_GameCamera::SetCameraControllerType(ControllerType eType) {
  m_eControllerType = eType;
  for (const ControllerType each :
       {ControllerType::CT_MAINCITY, ControllerType::CT_WORLD, ControllerType::CT_WORLDMAP}) {
    const Ref<CA_Controller_Base> controller = GetCameraController(each);
    if (!controller) continue;
    controller->SetEnabled(each == eType);
    controller->Owner()->SetActive(each == eType);
  }
}

Ref<CA_Controller_Base> CA_GameCamera::GetCameraController(ControllerType eType) const {
  Ref<Camera> camera;
  if (eType == ControllerType::CT_MAINCITY) camera = m_kCityCamera;
  if (eType == ControllerType::CT_WORLD) camera = m_kWorldCamera;
  if (eType == ControllerType::CT_WORLDMAP) camera = m_kMapCamera;
  return camera ? camera->Get<CA_Controller_Base>() : nullptr;
}

Ref<Camera> CA_GameCamera::GetCurCamera() const {
  if (m_eControllerType == ControllerType::CT_WORLDMAP) return m_kMapCamera;
  return m_eControllerType == ControllerType::CT_WORLD ? m_kWorldCamera : m_kCityCamera;
}

void CA_GameCamera::HideScene() {
  if (const Ref<Camera> camera = GetCurCamera()) camera->SetLayers(0);
}
void CA_GameCamera::ShowScene() {
  // All but the screens.
  if (const Ref<Camera> camera = GetCurCamera())
    camera->SetLayers(~(1u << static_cast<int>(LC_Helper::Layer::LY_UI)));
}

void Describe(engine::Class<CA_GameCamera>& type) {
  using T = CA_GameCamera;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kCityCamera>()
      .Field<&T::m_kWorldCamera>()
      .Field<&T::m_kMapCamera>();
}
