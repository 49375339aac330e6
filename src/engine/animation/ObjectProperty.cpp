#include "engine/animation/ObjectProperty.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

// The place of a number in its property, or -1: "y" and "g" are the second.
int PartOf(std::string_view name) {
  if (name.size() != 1) return -1;
  for (const std::string_view names : {"xyzw", "rgba"})
    if (const size_t place = names.find(name); place != names.npos) return static_cast<int>(place);
  return -1;
}

// Removes what follows the last dot and returns it.
std::string_view CutLast(std::string_view& name) {
  const size_t dot = name.rfind('.');
  const std::string_view last = name.substr(dot == name.npos ? 0 : dot + 1);
  name = name.substr(0, dot == name.npos ? 0 : dot);
  return last;
}

}  // namespace

std::optional<ObjectProperty> ObjectProperty::Find(SceneObject& object, std::string_view name) {
  ObjectProperty property;
  std::string_view type = name;
  std::string_view fieldName = CutLast(type);
  if (!type.empty() && PartOf(fieldName) >= 0) {
    property.part_ = PartOf(fieldName);
    fieldName = CutLast(type);
  }

  std::vector<Object*> candidates(object.Components().begin(), object.Components().end());
  candidates.push_back(&object);
  for (Object* candidate : candidates) {
    const ClassInfo* info = ClassInfo::Of(*candidate);
    if (!info || (!type.empty() && !info->Is(ClassInfo::Find(type)))) continue;
    const ClassInfo::Field* field = info->FindField(fieldName);
    if (!field || !field->write) continue;
    property.target_ = candidate;
    property.field_ = field;
    return property;
  }
  Log::Error("Nothing on " + object.Name() + " has the property " + std::string(name));
  return {};
}

Vector4 ObjectProperty::Read() const {
  if (!target_) return {};
  const Vector4 whole = NumbersOf(field_->read(target_.Get()));
  const float parts[] = {whole.x, whole.y, whole.z, whole.w};
  return part_ < 0 ? whole : Vector4{parts[part_]};
}

void ObjectProperty::Write(const Vector4& numbers) const {
  if (!target_) return;
  const Value present = field_->read(target_.Get());
  Vector4 whole = numbers;
  if (part_ >= 0) {
    whole = NumbersOf(present);
    (part_ == 0 ? whole.x : part_ == 1 ? whole.y : part_ == 2 ? whole.z : whole.w) = numbers.x;
  }
  field_->write(target_.Get(), ValueLike(present, whole));
}

}  // namespace engine
