#include "util/CommonUtil.h"

#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"
#include "engine/scene/SceneObject.h"
#include "util/TimeText.h"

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
  return {static_cast<int>(tar.x), static_cast<int>(tar.y), static_cast<int>(tar.width),
          static_cast<int>(tar.height)};
}

float CommonUtil::MoveToPoint(const engine::Vector3& curPos, const engine::Vector3& tarPos, float moveDis,
                              engine::Vector3& nextPos) {
  return Step(curPos, tarPos, moveDis, nextPos);
}

float CommonUtil::MoveToPoint(engine::Vector2 curPos, engine::Vector2 tarPos, float moveDis,
                              engine::Vector2& nextPos) {
  return Step(curPos, tarPos, moveDis, nextPos);
}

float CommonUtil::GetRotateY(const engine::Vector3& dir) {
  return std::atan2(dir.x, dir.z) * engine::radiansToDegrees;
}

void CommonUtil::SetLocalPos(engine::Transform* tar, float value, EnumVector dir) {
  engine::Vector3 position = tar->LocalPosition();
  switch (dir) {
    case EnumVector::x:
      position.x = value;
      break;
    case EnumVector::y:
      position.y = value;
      break;
    case EnumVector::z:
      position.z = value;
      break;
    default:
      return;
  }
  tar->SetLocalPosition(position);
}

void CommonUtil::forAllChildren(engine::SceneObject* target,
                                const std::function<void(engine::SceneObject&)>& operate,
                                bool includeTarget) {
  if (!target) return;
  if (includeTarget) operate(*target);
  const std::vector<engine::Transform*> children = target->GetTransform().Children();
  for (const engine::Transform* child : children) forAllChildren(child->Owner(), operate);
}

std::string CommonUtil::GetStandardPath(std::string_view path) {
  std::string standard;
  for (const char each : path) {
    const char character = each == '\\' ? '/' : each;
    if (character != '/' || !standard.ends_with('/')) standard += character;
  }
  return standard;
}

std::string CommonUtil::GetFileName(std::string_view path, bool needPostfix) {
  std::string name = GetStandardPath(path);
  name.erase(0, name.rfind('/') + 1);
  if (!needPostfix) name.resize(std::min(name.rfind('.'), name.size()));
  return name;
}

void CommonUtil::SaveTemp(const std::string& fileNamePrefix, std::string_view text) {
  const std::string folder = engine::Folders::Current().package + "/SaveData/";
  engine::Files::CreateFolder(folder);
  engine::Files::Write(folder + fileNamePrefix + "_" + FileTimeStamp() + ".txt", text);
}
