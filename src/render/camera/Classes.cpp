#include "render/camera/Classes.h"

#include "render/camera/CA_GameCamera.h"

void Describe(engine::Class<CA_Controller_Base>& type) {
  using T = CA_Controller_Base;
  type.Base<engine::Behaviour>()
      .Method<&T::CanMove>("CanMove")
      .Method<&T::EnableMove>("EnableMove")
      .Method<&T::DisableMove>("DisableMove")
      .Method<&T::LookAt>("LookAt")
      .Method<&T::StartZoom>("StartZoom");
}

void Describe(engine::Class<CA_GameCamera>& type) {
  using T = CA_GameCamera;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kCityCamera>("m_kCityCamera")
      .Field<&T::m_kWorldCamera>("m_kWorldCamera")
      .Field<&T::m_kMapCamera>("m_kMapCamera");
}

void RegisterCameraClasses() {
  engine::Register<CA_Controller_Base>("CA_Controller_Base");
  engine::Register<CA_GameCamera>("CA_GameCamera");
}
