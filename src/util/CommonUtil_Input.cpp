#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "util/CommonUtil.h"

using engine::Input;
using engine::Vector2;
using engine::Vector3;

std::optional<Vector3> CommonUtil::GetMousePointOnHorizontal(const engine::Camera& camera, float height) {
  const engine::Ray ray = camera.ScreenRay(Input::Current().Pointer());
  const float above = ray.origin.y - height;
  if (above * ray.direction.y >= 0) return std::nullopt;
  return ray.At(-above / ray.direction.y);
}

void CommonUtil::followMouse(engine::Transform* tar, const engine::Camera& camera, float height) {
  if (const auto point = GetMousePointOnHorizontal(camera, height)) tar->SetPosition(*point);
}

engine::Ref<engine::SceneObject> CommonUtil::ObjectUnderMouse(const engine::Camera& camera) {
  const auto hit = engine::Physics::Cast(camera.ScreenRay(Input::Current().Pointer()));
  return hit ? hit->object : engine::Ref<engine::SceneObject>();
}

bool CommonUtil::IsMouseButtonOnly(int button) {
  for (int each = 0; each < 3; ++each)
    if (Input::Current().IsButtonHeld(each) != (each == button)) return false;
  return true;
}

Vector2 CommonUtil::GetMoveInput() {
  const auto held = [](char key) { return float(Input::Current().IsHeld(static_cast<engine::Key>(key))); };
  return {held('d') - held('a'), held('w') - held('s')};
}
