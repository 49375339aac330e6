/*
 * Keeps the descriptions of classes and enumerations and looks them up by name, by C++ type or by
 * object. Registration first calls ClassInfo::Add, which creates or empties the entry; then the
 * class's Describe fills it through the Add functions, as names with type-erased thunks. Lookups
 * walk from a class to its bases and return pointers into these lists, and Reader, Writer and
 * Operation run the thunks on a ValueCall. lastCheck_ ties AllowNil to the member added just
 * before it. The detail functions at the end turn authored or scripted values into fields,
 * enumerators and vectors.
 */
#include "engine/core/ClassInfo.h"

#include <cxxabi.h>

#include <algorithm>
#include <bit>
#include <cctype>
#include <cstdlib>
#include <memory>
#include <typeindex>
#include <unordered_map>

#include "engine/core/Class.h"
#include "engine/core/Log.h"

namespace engine {
namespace {

// The maps own their entries through unique_ptr, so an entry's address doesn't depend on where the
// map keeps it. byType only borrows pointers from classes.
struct Registry {
  OrderedMap<std::string, std::unique_ptr<ClassInfo>> classes;
  OrderedMap<std::string, std::unique_ptr<EnumInfo>> enumerations;
  std::unordered_map<std::type_index, const ClassInfo*> byType;
};

// Built on first use, because classes already register during static initialization, as Object
// does below.
Registry& TheRegistry() {
  static Registry registry;
  return registry;
}

// Returns a pointer into the container, or null. It goes stale when the container grows, so don't
// keep it while members are still being added.
template <class Members>
auto FindNamed(const Members& members, std::string_view name) -> decltype(members.data()) {
  const auto found =
      std::ranges::find(members, name, [](const auto& member) { return std::string_view(member.name); });
  return found == members.end() ? nullptr : &*found;
}

// The given name, or else "Outer.Inner" for engine::Outer::Inner.
std::string TypeName(std::string_view given, const std::type_info& type) {
  if (!given.empty()) return std::string(given);
  // __cxa_demangle allocates with malloc, so the text must go back through free and not delete.
  const std::unique_ptr<char, void (*)(void*)> demangled(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
  std::string name;
  // "engine::UI_Title::Size" gives the parts "engine", "UI_Title" and "Size", hence
  // "UI_Title.Size". The last part has no "::" after it; std::min keeps the prefix within what is
  // left.
  for (std::string_view rest = demangled.get(); !rest.empty();) {
    const std::string_view part = rest.substr(0, rest.find("::"));
    rest.remove_prefix(std::min(part.size() + 2, rest.size()));
    if (part != "engine" && part != "(anonymous namespace)")
      name.append(name.empty() ? "" : ".").append(part);
  }
  return name;
}

// The unqualified names in a Spelling, "... M = {&A::x, (& B::y)}]". It is empty for what has none.
std::vector<std::string_view> NamesIn(std::string_view spelling) {
  // Drops everything through the opening bracket, five characters from the "M", and then the
  // closing "}]".
  spelling.remove_prefix(spelling.find("M = ") + 5);
  spelling.remove_suffix(2);
  std::vector<std::string_view> names;
  while (!spelling.empty()) {
    std::string_view each = spelling.substr(0, spelling.find(", "));
    spelling.remove_prefix(std::min(each.size() + 2, spelling.size()));
    // Without its closing parenthesis "(& B::y)" ends in the name, as "&A::x" does, and the
    // backward scan below finds "y".
    if (each.starts_with("(&")) each.remove_suffix(1);
    size_t start = each.size();
    while (start > 0 && (std::isalnum(static_cast<unsigned char>(each[start - 1])) || each[start - 1] == '_'))
      --start;
    names.push_back(each.substr(start));
  }
  return names;
}

}  // namespace

// Registered from the start, for parameters that take any object.
[[maybe_unused]] static const bool objectIsRegistered = (Register<Object>(), true);

// Bit n stands for argument n, counted from 0. Out parameters take no place: for (int& out, T* p)
// the pointer is argument 0, so pointers becomes 1. A null array yields a check that refuses
// nothing.
NilCheck NilCheck::For(const Parameter* parameters) {
  NilCheck check;
  int at = 0;
  for (const Parameter* each = parameters; each && each->kind != Kind::None; ++each) {
    if (each->hasPointers) (each->kind == Kind::Table ? check.lists : check.pointers) |= 1u << at;
    at += each->kind != Kind::Out;
  }
  return check;
}

void NilCheck::operator()(Call& call) const {
  const auto refuse = [](int at, const char* what) {
    throw ValueError("argument " + std::to_string(at + 1) + what + " nil or a destroyed object");
  };
  // left & (left - 1) clears the lowest set bit, so only checked arguments are visited: 0b101
  // visits 0 and 2, which the message calls 1 and 3.
  for (uint32_t left = pointers; left; left &= left - 1)
    if (const int at = std::countr_zero(left); call.KindAt(at) == Kind::None) refuse(at, " is");
  for (uint32_t left = lists; left; left &= left - 1) {
    const int at = std::countr_zero(left);
    const Value list = call.Any(at);
    // A single empty item is enough to refuse the whole list.
    if (std::ranges::any_of(list.Items(), &Value::IsNone)) refuse(at, " holds");
  }
}

// Readers and writers share one thunk signature with a mutable object, hence the const_cast. What
// the thunk gives to the call becomes the result.
Value ClassInfo::Reader::operator()(const void* self) const {
  ValueCall call({});
  run(const_cast<void*>(self), call);
  return call.Result();
}
void ClassInfo::Writer::operator()(void* self, const Value& value) const {
  ValueCall call({&value, 1});
  run(self, call);
}
// The call holds one argument even if that value is none, so a thunk that branches on Count() sees
// 1 here and not 0.
Value ClassInfo::Operation::operator()(void* self, const Value& argument) const {
  ValueCall call({&argument, 1});
  run(self, call);
  return call.Result();
}

// Counts what a caller passes: void F(int, float&) has one, as the reference is a further result.
// Unlike NilCheck::For this needs a terminated array, not null.
int ClassInfo::Method::Parameters() const {
  int count = 0;
  for (const Parameter* each = parameters; each->kind != Kind::None; ++each) count += each->kind != Kind::Out;
  return count;
}

// A class counts as its own kind; null for other gives false.
bool ClassInfo::Is(const ClassInfo* other) const {
  for (const ClassInfo* info = this; info; info = info->Base())
    if (info == other) return true;
  return false;
}

// The nearest class wins, so a field hides one of the same name in a base.
const ClassInfo::Field* ClassInfo::FindField(std::string_view name) const {
  for (const ClassInfo* info = this; info; info = info->Base())
    if (const Field* field = FindNamed(info->fields_, name)) return field;
  return nullptr;
}

// Finds a non-static method callable with at most one argument. Bases are searched only while no
// form fits: a derived Show(int, int) doesn't hide the base's Show(), but a derived Show(int)
// does. A lone form is returned without looking at the argument.
const ClassInfo::Method* ClassInfo::FindMethod(std::string_view name, const Value& argument) const {
  std::vector<const Method*> forms;
  for (const ClassInfo* info = this; info && forms.empty(); info = info->Base())
    for (const Method& method : info->methods_)
      if (method.name == name && !method.isStatic && method.Parameters() <= 1) forms.push_back(&method);
  if (forms.size() < 2) return forms.empty() ? nullptr : forms.front();
  // None counts as no argument at all, so the forms are compared for an empty call. If Choose
  // finds no match, the form described first is returned.
  ValueCall call({&argument, argument.IsNone() ? 0u : 1u});
  const Method* best = Choose(forms, call);
  return best ? best : forms.front();
}

const ClassInfo::Event* ClassInfo::FindEvent(std::string_view name) const {
  for (const ClassInfo* info = this; info; info = info->Base())
    if (const Event* event = FindNamed(info->events_, name)) return event;
  return nullptr;
}

// When the described bases prove the kind, the cheap static cast is enough; it relies on every
// Base<> naming a true base. Objects of unregistered classes, or with bases left undescribed, go
// through dynamic_cast. Classes that aren't Objects have no cast_ and give null.
void* ClassInfo::Cast(Object* object) const {
  if (!object || !cast_) return nullptr;
  const ClassInfo* own = Of(*object);
  return own && own->Is(this) ? cast_(object) : search_(object);
}

// The returned reference and lastCheck_ both point into fields_, and the next field may move them.
// Finish with them, AllowNil included, before adding another.
ClassInfo::Field& ClassInfo::AddField(std::string_view name, Thunk read, Thunk write,
                                      const Parameter* value) {
  Field& field = fields_.emplace_back(
      Field{.name = std::string(name), .read = {read}, .write = {write}, .nilCheck = NilCheck::For(value)});
  lastCheck_ = &field.nilCheck;
  return field;
}
void ClassInfo::AddStatic(std::string_view name, Thunk read, Thunk write, const Parameter* value) {
  statics_.push_back({.name = std::string(name),
                      .read = {read},
                      .write = {write},
                      .isStatic = true,
                      .nilCheck = NilCheck::For(value)});
  lastCheck_ = &statics_.back().nilCheck;
}
void ClassInfo::AddMethod(std::string_view name, Thunk run, const Parameter* parameters, bool isStatic) {
  methods_.push_back({std::string(name), {run}, parameters, isStatic, NilCheck::For(parameters)});
  lastCheck_ = &methods_.back().nilCheck;
}
void ClassInfo::AddEvent(std::string_view name, Thunk add, Thunk remove) {
  events_.push_back({std::string(name), {add}, {remove}});
  // Events have no nil check. Without this reset a following AllowNil would loosen the member
  // described earlier.
  lastCheck_ = nullptr;
}
void ClassInfo::AddConstant(std::string_view name, Value value) {
  constants_.emplace_back(name, std::move(value));
  lastCheck_ = nullptr;
}

const EnumInfo* ClassInfo::AddEnum(std::string_view name, const std::type_info& type,
                                   std::string_view spelling, std::span<const int64_t> values) {
  std::vector<EnumInfo::Member> members;
  for (const std::string_view each : NamesIn(spelling)) {
    // The compiler prints the first name of a value, so an alias would go unnoticed.
    if (FindNamed(members, each))
      throw std::logic_error(name_ + " lists the value of " + std::string(each) + " twice");
    // The names and values come from the same parameter pack in the same order, so the count so
    // far is the index of this value.
    members.push_back({std::string(each), values[members.size()]});
  }
  lastCheck_ = nullptr;
  return EnumInfo::Add(TypeName(name, type), std::move(members), this);
}

// For a method (int, T*) the checked mask is 0b10; AllowNil(2) rotates 1 to 0b10 and clears that
// bit, while AllowNil(1) throws.
void ClassInfo::AllowNil(std::initializer_list<int> arguments) {
  const uint32_t checked = lastCheck_ ? lastCheck_->pointers | lastCheck_->lists : 0;
  uint32_t allowed = arguments.size() == 0 ? checked : 0;
  for (const int argument : arguments) allowed |= std::rotl(1u, argument - 1);
  // With lastCheck_ null, checked is 0 and this throws in either case, so the lines below never
  // reach through null.
  if (!allowed || (allowed & ~checked)) throw std::logic_error(name_ + ": AllowNil names no checked pointer");
  lastCheck_->pointers &= ~allowed;
  lastCheck_->lists &= ~allowed;
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
  const auto* found = TheRegistry().classes.Find(name);
  return found ? found->get() : nullptr;
}

std::vector<const ClassInfo*> ClassInfo::All() {
  std::vector<const ClassInfo*> all;
  for (const auto& [name, info] : TheRegistry().classes) all.push_back(info.get());
  return all;
}

// typeid yields the dynamic type and only an exact match counts: an object of an unregistered
// subclass gives null, not its base's description.
const ClassInfo* ClassInfo::Of(const Object& object) {
  const auto& byType = TheRegistry().byType;
  const auto found = byType.find(typeid(object));
  return found == byType.end() ? nullptr : found->second;
}

// Emptying the entry keeps a second registration from doubling its members, while classOf and the
// owners of enumerations may go on pointing at it.
ClassInfo& ClassInfo::Add(std::string_view given, const std::type_info& type) {
  const std::string name = TypeName(given, type);
  Registry& registry = TheRegistry();
  std::unique_ptr<ClassInfo>& place = registry.classes[name];
  if (!place) place = std::make_unique<ClassInfo>();
  *place = ClassInfo();  // registered anew: the address stays
  place->name_ = name;
  registry.byType[type] = place.get();
  return *place;
}

const int64_t* EnumInfo::ValueOf(std::string_view member) const {
  const Member* found = FindNamed(members_, member);
  return found ? &found->value : nullptr;
}

const std::string* EnumInfo::NameOf(int64_t value) const {
  const auto found = std::ranges::find(members_, value, &Member::value);
  return found == members_.end() ? nullptr : &found->name;
}

const EnumInfo* EnumInfo::Find(std::string_view name) {
  const auto* found = TheRegistry().enumerations.Find(name);
  return found ? found->get() : nullptr;
}

std::vector<const EnumInfo*> EnumInfo::All() {
  std::vector<const EnumInfo*> all;
  for (const auto& [name, info] : TheRegistry().enumerations) all.push_back(info.get());
  return all;
}

// Reuses the entry of that name, so pointers in enumOf survive a new registration. Pointers from
// ValueOf and NameOf don't, since the members are replaced.
const EnumInfo* EnumInfo::Add(std::string_view name, std::vector<Member> members, const ClassInfo* owner) {
  std::unique_ptr<EnumInfo>& place = TheRegistry().enumerations[std::string(name)];
  if (!place) place = std::make_unique<EnumInfo>();
  place->name_ = name;
  place->members_ = std::move(members);
  place->owner_ = owner;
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

// The result is a view into one of the arguments. A spelling is a function's static text, so names
// cut from it stay valid.
std::string_view MemberName(std::string_view given, const char* spelling) {
  if (!given.empty()) return given;
  const std::vector<std::string_view> names = NamesIn(spelling);
  if (names.size() != 1 || names[0].empty())
    throw std::logic_error(std::string("a member needs a name: ") + spelling);
  return names[0];
}

// An enumeration that isn't registered has no info, and then every text is refused.
int64_t EnumFromText(std::string_view member, const EnumInfo* info) {
  const int64_t* found = info ? info->ValueOf(member) : nullptr;
  if (!found) throw ValueError("unknown member " + std::string(member) + (info ? " of " + info->Name() : ""));
  return *found;
}
// Numbers aren't compared with the enumerators; only text is looked up.
int64_t EnumFromValue(const Value& value, const EnumInfo* info) {
  return value.IsText() ? EnumFromText(value.Text(), info) : value.Integer();
}

void WriteFields(void* record, const ClassInfo* type, const Value::Map& fields) {
  if (!type) throw ValueError("the record's class is not registered");
  for (const auto& [name, value] : fields) {
    const ClassInfo::Field* field = type->FindField(name);
    if (!field || !field->copy) {  // only authored ones
      Log::Warning("Unknown field " + type->Name() + "." + name);
      continue;
    }
    // A value that doesn't fit costs only its own field: it is logged and the rest are still
    // written. Exceptions other than ValueError pass through and leave the record partly written.
    try {
      field->write(record, value);
    } catch (const ValueError& error) {
      Log::Warning("Field " + type->Name() + "." + name + ": " + error.what());
    }
  }
}

void WriteFields(void* record, const ClassInfo* type, const Value& fields) {
  if (!fields.As<std::shared_ptr<ScriptReference>>()) return WriteFields(record, type, fields.Entries());
  Value::Map named;
  // Script tables may mix keys; those that aren't text can't name a field and are dropped.
  for (const auto& [name, value] : fields.AllPairs())
    if (name.IsText()) named.Set(name.Text(), value);
  WriteFields(record, type, named);
}

// Vectors and colours may be written as lists of numbers; a missing fourth part is 1, others are 0.
Vector4 TupleFromValue(const Value& value, int parts) {
  // Values that are already vectors or colours are taken whole, whatever parts says.
  if (const auto* three = value.As<Vector3>()) return {three->x, three->y, three->z, 1};
  if (const auto* two = value.As<Vector2>()) return {two->x, two->y, 0, 1};
  if (const auto* four = value.As<Vector4>()) return *four;
  if (const auto* color = value.As<Color>()) return {color->r, color->g, color->b, color->a};
  if (const auto* script = value.As<std::shared_ptr<ScriptReference>>();
      script && (*script)->Items().empty()) {
    float named[4] = {0, 0, 0, 1};  // {x = 1, y = 2} or {r = 1, g = 0, b = 0}
    // The presence of "r" decides the naming, so {g = 1} is read as x, y, z, w and fails for want
    // of x. The first two parts are required: {x = 1, y = 2} gives 1, 2, 0, 1, and an empty script
    // table throws.
    const char* names = (*script)->Get("r").IsNone() ? "xyzw" : "rgba";
    for (int i = 0; i < parts; ++i)
      if (const Value part = (*script)->Get(std::string(1, names[i])); !part.IsNone())
        named[i] = static_cast<float>(part.Number());
      else if (i < 2)
        throw ValueError("expected a vector");
    return {named[0], named[1], named[2], named[3]};
  }
  const Value::List& items = value.Items();
  // Also keeps the loop within numbers, as long as parts is at most 4. The list {1, 2} gives 1, 2,
  // 0, 1.
  if (static_cast<int>(items.size()) > parts) throw ValueError("too many numbers");
  float numbers[4] = {0, 0, 0, 1};
  for (size_t i = 0; i < items.size(); ++i) numbers[i] = static_cast<float>(items[i].Number());
  return {numbers[0], numbers[1], numbers[2], numbers[3]};
}

}  // namespace detail
}  // namespace engine
