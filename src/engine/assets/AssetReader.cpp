/*
 * Keeps the table of readers by kind and replaces references inside values with what they stand
 * for. Resolve walks lists and maps, and leaves the lookup of each reference to the derived
 * class's Find.
 */
#include "engine/assets/AssetReader.h"

#include <algorithm>

namespace engine {
namespace {

OrderedMap<std::string, AssetReader>& Readers() {
  static OrderedMap<std::string, AssetReader> readers;
  return readers;
}

bool IsReference(const Value::Map& map) {
  // Only the first key counts: {"$asset": "a", "part": "b"} is a reference, but a "$" key further
  // back doesn't make one.
  return !map.Empty() && map.begin()->first.starts_with('$');
}

// Most values refer to nothing, and need no copy.
bool Refers(const Value& value) {
  if (value.As<std::shared_ptr<const Value::List>>()) return std::ranges::any_of(value.Items(), Refers);
  if (!value.As<std::shared_ptr<const Value::Map>>()) return false;
  if (IsReference(value.Entries())) return true;
  for (const auto& [name, item] : value.Entries())
    if (Refers(item)) return true;
  return false;
}

}  // namespace

void RegisterAssetKind(const std::string& kind, AssetReader reader) {
  // The table has no lock, so it must be complete before other threads look up readers in it.
  Readers().Set(kind, std::move(reader));
}

const AssetReader* FindAssetReader(std::string_view kind) {
  return Readers().Find(kind);
}

Value AssetLinks::Resolve(const Value& value) const {
  if (!Refers(value)) return value;
  if (value.As<std::shared_ptr<const Value::List>>()) {
    Value::List items;
    for (const Value& item : value.Items()) items.push_back(Resolve(item));
    return Value(std::move(items));
  }
  // Refers was true and it is no list, so it must be a map here. What Find returns is not resolved
  // again.
  if (IsReference(value.Entries())) return Find(value.Entries());
  Value::Map entries;
  for (const auto& [name, item] : value.Entries()) entries.Set(name, Resolve(item));
  return Value(std::move(entries));
}

}  // namespace engine
