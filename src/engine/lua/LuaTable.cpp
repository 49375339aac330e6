/*
 * Wraps a script's function or table if the value refers to that sort, else stays empty, and
 * compares wrappers by what they refer to.
 */
#include "engine/lua/LuaTable.h"

namespace engine {
namespace {

std::shared_ptr<ScriptReference> ReferenceOf(const Value& value, bool isFunction) {
  const auto* reference = value.As<std::shared_ptr<ScriptReference>>();
  return reference && (*reference)->IsFunction() == isFunction ? *reference : nullptr;
}
// Null for an empty wrapper, so two empty ones are equal.
const void* IdentityOf(const std::shared_ptr<ScriptReference>& reference) {
  return reference ? reference->Identity() : nullptr;
}

}  // namespace

LuaFunction::LuaFunction(const Value& value) : reference_(ReferenceOf(value, true)) {}
LuaTable::LuaTable(const Value& value) : reference_(ReferenceOf(value, false)) {}

bool LuaFunction::operator==(const LuaFunction& other) const {
  return IdentityOf(reference_) == IdentityOf(other.reference_);
}
bool LuaTable::operator==(const LuaTable& other) const {
  return IdentityOf(reference_) == IdentityOf(other.reference_);
}

}  // namespace engine
