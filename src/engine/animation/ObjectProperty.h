#pragma once

#include <optional>
#include <string_view>

#include "engine/animation/Numbers.h"
#include "engine/core/ClassInfo.h"

namespace engine {

class SceneObject;

// A property that content animates by its name: "LocalPosition", "CanvasGroup.Alpha" (of that component), or
// a single number of one, "LocalPosition.y", "Image.Color.a".
class ObjectProperty {
 public:
  // Searches the components, then the object. None, with an error in the log, when nothing there has it.
  static std::optional<ObjectProperty> Find(SceneObject& object, std::string_view name);

  Object* Target() const { return target_; }
  // A single number is passed in x. Nothing happens once the target is gone.
  Vector4 Read() const;
  void Write(const Vector4& numbers) const;

 private:
  Ref<Object> target_;
  const ClassInfo::Field* field_ = nullptr;
  int part_ = -1;  // -1: the whole property
};

}  // namespace engine
