#include "render/camera/CA_Controller_Base.h"

#include "engine/animation/Tweens.h"

void CA_Controller_Base::GlideTo(const engine::Vector3& kLookPosition, float fLookDistance, float fSeconds) {
  engine::Transform& place = GetTransform();
  engine::Tweens::Move(&place, kLookPosition - place.Forward() * fLookDistance, fSeconds);
}
