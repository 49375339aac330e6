#pragma once

#include <span>
#include <utility>
#include <vector>

#include "engine/core/Value.h"

namespace engine {

// A table or function of a script, or an operation of ours that a script may call.
// One of a script that was closed reads none and does nothing.
class ScriptReference {
 public:
  virtual ~ScriptReference() = default;

  // What tells one from another; null once the script is closed.
  virtual const void* Identity() const = 0;
  virtual bool IsFunction() const = 0;

  // All results. An error in the script is thrown.
  virtual Value::List Call(std::span<const Value> arguments) const = 0;

  virtual Value Get(const Value& key) const = 0;
  virtual void Set(const Value& key, const Value& value) const = 0;
  // Values 1 to n of a table. The list is good until the next call.
  virtual const Value::List& Items() const = 0;
  virtual Value::Pairs Pairs() const = 0;
};

// An operation of ours as scripts see it.
class NativeFunction final : public ScriptReference {
 public:
  using Function = std::function<Value::List(std::span<const Value>)>;
  explicit NativeFunction(Function function) : function_(std::move(function)) {}

  const void* Identity() const override { return this; }
  bool IsFunction() const override { return true; }
  Value::List Call(std::span<const Value> arguments) const override { return function_(arguments); }
  Value Get(const Value&) const override { return {}; }
  void Set(const Value&, const Value&) const override {}
  const Value::List& Items() const override { return Value().Items(); }
  Value::Pairs Pairs() const override { return {}; }

 private:
  Function function_;
};

}  // namespace engine
