/*
 * Keeps the process-wide registry of described classes and enumerations and answers lookups by
 * name or by C++ type. The Add methods fill it, Find and Of read it, and searches for members
 * climb from a class to its bases. The detail functions build on it to turn loosely written values
 * into enumeration members, objects, record fields and vectors. A class has to be added before its
 * objects can be cast.
 */
#include "engine/core/Class.h"

#include <algorithm>
#include <memory>
#include <typeindex>
#include <unordered_map>

#include "engine/core/Log.h"

namespace engine {
namespace {

// Infos are held by pointer so that byType and callers can keep their addresses while the maps
// grow.
struct Registry {
  OrderedMap<std::string, std::unique_ptr<ClassInfo>> classes;
  OrderedMap<std::string, std::unique_ptr<EnumInfo>> enumerations;
  std::unordered_map<std::type_index, const ClassInfo*> byType;
};

Registry& TheRegistry() {
  static Registry registry;
  return registry;
}

// Gives the first member of that name, as a pointer that is good only until the list changes.
template <class Members>
auto FindNamed(const Members& members, std::string_view name) -> decltype(members.data()) {
  const auto found =
      std::ranges::find(members, name, [](const auto& member) { return std::string_view(member.name); });
  return found == members.end() ? nullptr : &*found;
}

}  // namespace

bool ClassInfo::Is(const ClassInfo* other) const {
  for (const ClassInfo* info = this; info; info = info->Base())
    if (info == other) return true;
  return false;
}

const ClassInfo::Field* ClassInfo::FindField(std::string_view name) const {
  // The own class comes first, so its field hides one of the same name in a base.
  for (const ClassInfo* info = this; info; info = info->Base())
    if (const Field* field = FindNamed(info->fields_, name)) return field;
  return nullptr;
}

const ClassInfo::Method* ClassInfo::FindMethod(std::string_view name) const {
  for (const ClassInfo* info = this; info; info = info->Base())
    if (const Method* method = FindNamed(info->methods_, name)) return method;
  return nullptr;
}

// The object's exact class must be registered: one of an unregistered subclass gives null even
// when its base is known. cast_ runs only once the chain of bases has proved the class.
void* ClassInfo::Cast(Object* object) const {
  const ClassInfo* own = object ? Of(*object) : nullptr;
  return own && own->Is(this) ? cast_(object) : nullptr;
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
  const auto* found = TheRegistry().classes.Find(name);
  return found ? found->get() : nullptr;
}

const ClassInfo* ClassInfo::Of(const Object& object) {
  const auto& byType = TheRegistry().byType;
  const auto found = byType.find(typeid(object));
  return found == byType.end() ? nullptr : found->second;
}

// A name added again starts from a blank info, so its fields and methods have to be added afresh.
ClassInfo& ClassInfo::Add(std::string_view name, const std::type_info& type) {
  Registry& registry = TheRegistry();
  std::unique_ptr<ClassInfo>& place = registry.classes[std::string(name)];
  if (!place) place = std::make_unique<ClassInfo>();
  *place = ClassInfo();  // registered anew: the address stays
  place->name_ = name;
  registry.byType[type] = place.get();
  return *place;
}

// Gives a pointer because 0 may be a real value; null means no such member.
const int64_t* EnumInfo::ValueOf(std::string_view member) const {
  const Member* found = FindNamed(members_, member);
  return found ? &found->value : nullptr;
}

const std::string* EnumInfo::NameOf(int64_t value) const {
  // Of members that share a value, the first one listed gives its name.
  const auto found = std::ranges::find(members_, value, &Member::value);
  return found == members_.end() ? nullptr : &found->name;
}

const EnumInfo* EnumInfo::Find(std::string_view name) {
  const auto* found = TheRegistry().enumerations.Find(name);
  return found ? found->get() : nullptr;
}

const EnumInfo* EnumInfo::Add(std::string_view name, std::vector<Member> members) {
  std::unique_ptr<EnumInfo>& place = TheRegistry().enumerations[std::string(name)];
  if (!place) place = std::make_unique<EnumInfo>();
  place->name_ = name;
  // Pointers that ValueOf and NameOf gave into the former members go stale here.
  place->members_ = std::move(members);
  return place.get();
}

Object* Object::StandIn(const ClassInfo& wanted) {
  return wanted.Cast(this) ? this : nullptr;
}

std::string Object::Label() const {
  const ClassInfo* type = ClassInfo::Of(*this);
  return type ? type->Name() : "object";
}

namespace detail {

int64_t EnumFromValue(const Value& value, const EnumInfo* info) {
  // A number passes unchecked, even if no member has it; only a text must match a name.
  if (!value.IsText()) return value.Integer();
  const int64_t* member = info ? info->ValueOf(value.Text()) : nullptr;
  if (!member) throw ValueError("unknown member " + value.Text() + (info ? " of " + info->Name() : ""));
  return *member;
}

Object* Related(const Value& value, const ClassInfo* wanted) {
  const Ref<Object> object = value.ObjectOrNone();
  if (!object) return nullptr;
  if (!wanted) throw ValueError("the wanted class is not registered");
  Object* found = object->StandIn(*wanted);
  if (!found) throw ValueError("the object is no " + wanted->Name());
  return found;
}

void WriteFields(void* record, const ClassInfo* type, const Value::Map& fields) {
  if (!type) throw ValueError("the record's class is not registered");
  for (const auto& [name, value] : fields) {
    const ClassInfo::Field* field = type->FindField(name);
    if (!field || !field->copy) {  // only authored ones
      Log::Warning("Unknown field " + type->Name() + "." + name);
      continue;
    }
    // A value of the wrong kind costs only its own field; the others are still written.
    try {
      field->write(record, value);
    } catch (const ValueError& error) {
      Log::Warning("Field " + type->Name() + "." + name + ": " + error.what());
    }
  }
}

// Vectors and colours may be written as lists of numbers; a missing fourth part is 1, others are 0.
Vector4 TupleFromValue(const Value& value, int parts) {
  if (const auto* three = value.As<Vector3>()) return {three->x, three->y, three->z, 1};
  if (const auto* two = value.As<Vector2>()) return {two->x, two->y, 0, 1};
  const Value::List& items = value.Items();
  // parts may be at most 4, the size of the array below.
  if (static_cast<int>(items.size()) > parts) throw ValueError("too many numbers");
  float numbers[4] = {0, 0, 0, 1};
  // With two items, 0.5 and 0.25, the result is (0.5, 0.25, 0, 1).
  for (size_t i = 0; i < items.size(); ++i) numbers[i] = static_cast<float>(items[i].Number());
  return {numbers[0], numbers[1], numbers[2], numbers[3]};
}

}  // namespace detail
}  // namespace engine
