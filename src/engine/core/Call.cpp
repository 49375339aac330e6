/*
 * Picks the overload that best suits a call by name and carries arguments and results as values.
 * Choose scores each overload by the kinds that the call reports for its arguments. ValueCall
 * reports them from a list of values and gathers the results in another. The detail functions turn
 * values into typed pointers and back, throwing a ValueError on a mismatch. Records pass through
 * Share, which consults the table that AddShared fills, so a type's own way of sharing counts only
 * once it has been added.
 */
#include "engine/core/Call.h"

#include <charconv>
#include <cstdio>
#include <unordered_map>
#include <unordered_set>

#include "engine/core/ClassInfo.h"
#include "engine/core/Convert.h"
#include "engine/core/SharedRecords.h"

namespace engine {
namespace {

// Indexed by the place of the held alternative in Value::Content, so the two orders must match;
// the assertion below compares only the lengths.
constexpr Kind kinds[] = {Kind::None,    Kind::Flag,       Kind::Int32, Kind::Int64,   Kind::Int64,
                          Kind::Int64,   Kind::Float,      Kind::Text,  Kind::Vector2, Kind::Vector3,
                          Kind::Vector4, Kind::Quaternion, Kind::Color, Kind::Rect,    Kind::Object,
                          Kind::Object,  Kind::Function,   Kind::Table, Kind::Table,   Kind::Table};
static_assert(std::size(kinds) == std::variant_size_v<Value::Content>);

// Relies on the tuple kinds standing side by side in Kind.
bool IsTuple(Kind kind) {
  return kind >= Kind::Vector2 && kind <= Kind::Rect;
}

// How well an argument suits a parameter; 0: not at all.
int Fit(Call& call, int at, const Parameter& parameter) {
  // A missing argument is of kind None, which suits a flag (1), a text or an object (2) but no
  // number (0), so an overload drops out when its number is left out.
  const Kind given = call.KindAt(at);
  if (parameter.kind == Kind::Any || parameter.kind == Kind::Rest) return 1;
  if (given == parameter.kind && given != Kind::Object) return 6;
  if (given == Kind::Text && parameter.enumeration) {
    const EnumInfo* enumeration = *parameter.enumeration;
    return enumeration && enumeration->ValueOf(call.Text(at)) ? 5 : 0;
  }
  switch (parameter.kind) {
    case Kind::Flag:
      return given == Kind::None || given == Kind::Int32;
    case Kind::Int32:
      return given == Kind::Float ? 2 : given == Kind::Int64 || given == Kind::Flag;
    case Kind::Int64:
      return given == Kind::Int32 ? 4 : given == Kind::Text ? 3 : given == Kind::Float;
    case Kind::Float:
      return given == Kind::Int32 ? 5 : given == Kind::Int64;
    case Kind::Text:
      return given == Kind::None ? 2 : given >= Kind::Int32 && given <= Kind::Float;
    case Kind::Function:
    case Kind::Table:
      return given == Kind::None ? 2 : 0;
    case Kind::Object:
      if (given == Kind::None) return 2;
      if (given == Kind::Table) return 1;
      if (given != Kind::Object) return 0;
      try {
        const Call::Target target = call.At(at, *parameter.type);
        // The pointer taken below points into this copy, which has to outlive the comparison.
        const Value own = call.Any(at);
        const auto* object = own.As<Ref<Object>>();
        return !object || *object == target.object ? 6 : 3;  // 3: its component
      } catch (const ValueError&) {
        return 0;
      }
    default:
      return !IsTuple(parameter.kind) ? 0 : IsTuple(given) ? 3 : given == Kind::Table ? 2 : 0;
  }
}

int Fit(Call& call, const ClassInfo::Method& method) {
  constexpr int complete = 1000;  // a form with a rest goes first when all that comes before it is given
  // Starts at 1 so that a method without parameters still scores; 0 means unsuitable.
  int total = 1, at = 0;
  for (const Parameter* each = method.parameters; each->kind != Kind::None; ++each) {
    if (each->kind == Kind::Out) continue;
    if (each->kind == Kind::Rest) return call.Count() >= at ? total + complete : total;
    const int fit = Fit(call, at, *each);
    if (!fit) return 0;
    if (at++ < call.Count()) total += fit;  // what is left out speaks for nobody
  }
  return call.Count() > at ? 0 : total;
}

}  // namespace

const ClassInfo::Method* Choose(std::span<const ClassInfo::Method* const> overloads, Call& call) {
  const ClassInfo::Method* best = nullptr;
  int bestFit = 0;
  for (const ClassInfo::Method* each : overloads) {
    // Doubling makes an equal count of parameters a mere tie-breaker. For one Int32 argument, a
    // single Float parameter gives (1 + 5) * 2 + 1 = 13, a single Int64 one (1 + 4) * 2 + 1 = 11.
    const int fit = Fit(call, *each) * 2 + (each->Parameters() == call.Count());
    // A fit of 1 is an unsuitable overload whose count happens to match, so it must not beat the
    // initial 0. Between equal fits the earlier overload stays.
    if (fit > bestFit + (fit == 1)) {
      best = each;
      bestFit = fit;
    }
  }
  return best;
}

const Value& ValueCall::Argument(int at) const {
  static const Value none;
  // The cast makes a negative index huge, so one comparison covers both ends.
  return static_cast<size_t>(at) < arguments_.size() ? arguments_[at] : none;
}

Kind ValueCall::KindAt(int at) {
  const Value& value = Argument(at);
  if (value.IsNone()) return Kind::None;
  if (const auto* script = value.As<std::shared_ptr<ScriptReference>>())
    return (*script)->IsFunction() ? Kind::Function : Kind::Table;
  return kinds[value.Raw().index()];
}

int64_t ValueCall::Long(int at) {
  const Value& value = Argument(at);
  if (value.IsText()) return detail::LongFromText(value.Text());
  if (value.As<uint64_t>()) return static_cast<int64_t>(value.Unsigned());
  return value.Integer();
}

std::string_view ValueCall::Text(int at) {
  const Value& value = Argument(at);
  return value.IsNone() ? std::string_view() : value.Text();
}

Call::Target ValueCall::At(int at, const ClassInfo* wanted) {
  return detail::Related(Argument(at), wanted);
}

void ValueCall::GiveTarget(void* pointer, const ClassInfo* type) {
  results_.push_back(detail::PointerToValue(pointer, type));
}

namespace detail {

// Takes the whole text or throws, so "12a" is refused. The second, unsigned attempt serves numbers
// above the signed range: "18446744073709551615" gives -1.
int64_t LongFromText(std::string_view text) {
  const char* end = text.data() + text.size();
  const auto isWhole = [&](const std::from_chars_result& result) {
    return !text.empty() && result.ptr == end && result.ec == std::errc();
  };
  int64_t number = 0;
  if (isWhole(std::from_chars(text.data(), end, number))) return number;
  uint64_t large = 0;
  if (isWhole(std::from_chars(text.data(), end, large))) return static_cast<int64_t>(large);
  throw ValueError("expected a number, got \"" + std::string(text) + "\"");
}

// None gives an empty target even for an unregistered class, as it is tested first. StandIn may
// answer with another object, and the target then holds that one.
Call::Target Related(const Value& value, const ClassInfo* wanted) {
  if (value.IsNone()) return {};
  if (!wanted) throw ValueError("the wanted class is not registered");
  const Record* record = value.As<Record>();
  if (record && !record->data) return {};
  if (record && !wanted->IsObject()) {
    if (!IsOf(*record, wanted)) throw ValueError("the record is no " + wanted->Name());
    return {record->data.get(), nullptr};
  }
  Object* object = value.ObjectOrNone();
  Object* found = object->StandIn(*wanted);
  if (!found) throw ValueError("the object is no " + wanted->Name());
  return {wanted->Cast(found), found};
}

bool IsOf(const Record& record, const ClassInfo* type) {
  return record.type && record.type->Is(type);
}

Value PointerToValue(void* pointer, const ClassInfo* type) {
  if (!pointer) return {};
  if (!type) throw ValueError("the result's class is not registered");
  if (type->IsObject()) return type->ToObject(pointer);
  return Record{Share(pointer, type), type};
}

// Built on first use, so AddShared may run while globals are still being initialized.
static std::unordered_map<const ClassInfo*, ShareRecord>& Shared() {
  static std::unordered_map<const ClassInfo*, ShareRecord> shared;
  return shared;
}
void AddShared(const ClassInfo* type, ShareRecord share) {
  Shared()[type] = share;
}

void* NeedTarget(Call& call, int at, const ClassInfo* wanted) {
  void* pointer = call.At(at, wanted).pointer;
  if (!pointer) throw NullReference();
  return pointer;
}

Rest TakeRest(Call& call, int at) {
  Rest rest;
  for (; at < call.Count(); ++at) rest.push_back(call.Any(at));
  return rest;
}

std::string TextFromValue(const Value& value) {
  if (value.IsNone()) return {};
  if (!value.IsNumber()) return value.Text();
  if (value.As<uint64_t>()) return std::to_string(value.Unsigned());
  if (!value.As<double>()) return std::to_string(value.Integer());
  // Fourteen digits hide rounding noise: 0.1 + 0.2 is written as 0.3.
  char text[32];
  std::snprintf(text, sizeof text, "%.14g", value.Number());
  return text;
}

std::string_view KeepText(std::string_view text) {
  // The set is never destroyed, so views stay good even at exit. Growth doesn't move the strings,
  // as each lies in a node of its own.
  static std::unordered_set<std::string>& texts = *new std::unordered_set<std::string>;
  return *texts.emplace(text).first;
}

}  // namespace detail

std::shared_ptr<void> Share(void* record, const ClassInfo* type) {
  const auto share = detail::Shared().find(type);
  if (share != detail::Shared().end()) return share->second(record);
  // With an empty owner nothing is counted or freed, so the record has to outlive the result.
  return std::shared_ptr<void>(std::shared_ptr<void>(), record);
}

}  // namespace engine
