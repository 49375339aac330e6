#include "util/CommonUtil.h"

#include "engine/core/ToInt.h"
#include "engine/graphics/Renderer.h"

using engine::Vector2;
using engine::Vector3;

namespace {

template <class V>
float Step(const V& from, const V& to, float length, V& next) {
  const V way = to - from;
  const float distance = way.Length();
  if (length >= distance) {
    next = to;
    return length - distance;
  }
  next = from + way / distance * length;
  return 0;
}

}  // namespace

RectInt CommonUtil::ToRectInt(const engine::Rect& tar) {
  const auto whole = [](float number) { return engine::ToInt(number, 1'000'000); };  // the sums, too
  return {whole(tar.x), whole(tar.y), whole(tar.width), whole(tar.height)};
}

float CommonUtil::MoveToPoint(const Vector3& curPos, const Vector3& tarPos, float moveDis, Vector3& nextPos) {
  return Step(curPos, tarPos, moveDis, nextPos);
}

float CommonUtil::MoveToPoint(Vector2 curPos, Vector2 tarPos, float moveDis, Vector2& nextPos) {
  return Step(curPos, tarPos, moveDis, nextPos);
}

float CommonUtil::Approach(float value, float target, float step) {
  return value < target ? std::min(value + step, target) : std::max(value - step, target);
}

float CommonUtil::GetRotateY(const Vector3& dir) {
  return std::atan2(dir.x, dir.z) * engine::radiansToDegrees;
}

Vector3 CommonUtil::RotateVecotrAtXZ(const Vector3& vec, float degrees) {
  return engine::Quaternion::Euler({0, degrees, 0}) * vec;
}

Vector3 CommonUtil::SetVec(Vector3 vec, float value, EnumVector dir) {
  switch (dir) {
    case EnumVector::x:
      vec.x = value;
      break;
    case EnumVector::y:
      vec.y = value;
      break;
    case EnumVector::z:
      vec.z = value;
      break;
  }
  return vec;
}

void CommonUtil::SetLocalPos(engine::Transform* tar, float value, EnumVector dir) {
  tar->SetLocalPosition(SetVec(tar->LocalPosition(), value, dir));
}
void CommonUtil::SetLocalPos(engine::SceneObject* tar, float value, EnumVector dir) {
  SetLocalPos(&tar->GetTransform(), value, dir);
}

void CommonUtil::forAllChildren(engine::SceneObject* target,
                                const std::function<void(engine::SceneObject&)>& operate,
                                bool includeTarget) {
  if (!target) return;
  if (includeTarget) operate(*target);
  const std::vector<engine::Transform*> children = target->GetTransform().Children();
  for (const engine::Transform* child : children) forAllChildren(child->Owner(), operate);
}

void CommonUtil::ChangeShader(engine::SceneObject* target, engine::Shader* shader) {
  if (!target) return;
  for (const auto& renderer : target->GetAllBelow<engine::Renderer>(true))
    for (const auto& material : renderer->OwnMaterials())
      if (material) material->SetShader(shader);
}

engine::Bounds CommonUtil::GetBounds(const engine::SceneObject& target) {
  std::optional<engine::Bounds> all;
  for (const auto& renderer : target.GetAllBelow<engine::Renderer>()) {
    const engine::Bounds bounds = renderer->WorldBounds();
    if (all)
      all->Include(bounds);
    else
      all = bounds;
  }
  return all.value_or(engine::Bounds{target.GetTransform().Position(), {}});
}

std::string CommonUtil::RemovePostfix_Instance(std::string name) {
  constexpr std::string_view postfix = "(Clone)";
  while (name.ends_with(postfix)) name.resize(name.size() - postfix.size());
  return name;
}
