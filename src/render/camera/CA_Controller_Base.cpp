#include "render/camera/CA_Controller_Base.h"

#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"

void CA_Controller_Base::GlideTo(const engine::Vector3& kLookPosition, float fLookDistance, float fSeconds) {
  engine::Transform& place = GetTransform();
  engine::Tweens::Move(&place, kLookPosition - place.Forward() * fLookDistance, fSeconds);
}

void Describe(engine::Class<CA_Controller_Base>& type) {
  using T = CA_Controller_Base;
  type.Base<engine::Behaviour>()
      .Method<&T::CanMove>()
      .Method<&T::EnableMove>()
      .Method<&T::DisableMove>()
      .Method<&T::LookAt>()
      .Method<&T::StartZoom>();
}
