#pragma once

#include "engine/core/Convert.h"

namespace engine {

// An error that left a script: its message, and where it happened.
class ScriptError : public std::runtime_error {
 public:
  ScriptError(const std::string& message, std::string stack)
      : std::runtime_error(message), stack_(std::move(stack)) {}
  const std::string& Stack() const { return stack_; }

 private:
  std::string stack_;
};

namespace detail {

template <class T>
Value Argument(const T& content) {
  if constexpr (std::is_convertible_v<const T&, Value>)
    return content;
  else
    return ToValue<T>(content);
}

}  // namespace detail

// A function of a script, held until it is released. One that is missing or whose state was closed reads
// none, and a call does nothing.
class LuaFunction {
 public:
  LuaFunction() = default;
  explicit LuaFunction(const Value& value);

  explicit operator bool() const { return reference_ && reference_->Identity(); }
  bool operator==(const LuaFunction& other) const;
  void Release() { reference_.reset(); }

  // The first result. An error in the script is thrown as a ScriptError.
  template <class... A>
  Value operator()(const A&... arguments) const {
    Value::List results = All(arguments...);
    return results.empty() ? Value() : std::move(results.front());
  }
  template <class... A>
  Value::List All(const A&... arguments) const {
    const Value values[] = {detail::Argument(arguments)..., Value()};
    return *this ? reference_->Call({values, sizeof...(A)}) : Value::List();
  }

  const std::shared_ptr<ScriptReference>& Reference() const { return reference_; }

 private:
  std::shared_ptr<ScriptReference> reference_;
};

// A table of a script, held until it is released. One that is missing or whose state was closed reads none.
class LuaTable {
 public:
  LuaTable() = default;
  explicit LuaTable(const Value& value);

  explicit operator bool() const { return reference_ && reference_->Identity(); }
  bool operator==(const LuaTable& other) const;
  void Release() { reference_.reset(); }

  // None when there is no such field.
  Value Get(const Value& key) const { return *this ? reference_->Get(key) : Value(); }
  template <class T>
  T Get(const Value& key) const {
    return FromValue<T>(Get(key));
  }
  LuaTable Table(const Value& key) const { return LuaTable(Get(key)); }
  LuaFunction Function(const Value& key) const { return LuaFunction(Get(key)); }
  template <class T>
  void Set(const Value& key, const T& value) const {
    if (*this) reference_->Set(key, detail::Argument(value));
  }

  // for (const auto& [key, value] : table.Pairs())
  Value::Pairs Pairs() const { return *this ? reference_->Pairs() : Value::Pairs(); }
  // Values 1 to n.
  Value::List Items() const { return *this ? reference_->Items() : Value::List(); }

  const std::shared_ptr<ScriptReference>& Reference() const { return reference_; }

 private:
  std::shared_ptr<ScriptReference> reference_;
};

template <>
struct Convert<LuaFunction> {
  static LuaFunction From(const Value& value) { return LuaFunction(value); }
  static Value To(const LuaFunction& function) { return ToValue(function.Reference()); }
};
template <>
struct Convert<LuaTable> {
  static LuaTable From(const Value& value) { return LuaTable(value); }
  static Value To(const LuaTable& table) { return ToValue(table.Reference()); }
};
template <>
inline constexpr Kind detail::kindOf<LuaFunction> = Kind::Function;
template <>
inline constexpr Kind detail::kindOf<LuaTable> = Kind::Table;

}  // namespace engine
