#pragma once

#include "engine/core/ScriptReference.h"

struct lua_State;

namespace engine {

class LuaState;

// A value that lives in a Lua state: a table, a function, or whatever else only scripts understand.
class LuaReference final : public ScriptReference {
 public:
  // Takes the value from the top of the stack.
  LuaReference(std::shared_ptr<LuaState> state, lua_State* lua);
  ~LuaReference() override;
  LuaReference(const LuaReference&) = delete;
  LuaReference& operator=(const LuaReference&) = delete;

  const LuaState* State() const { return state_.get(); }
  int Slot() const { return slot_; }  // in the registry

  const void* Identity() const override;
  bool IsFunction() const override { return isFunction_; }
  Value::List Call(std::span<const Value> arguments) const override;
  Value Get(const Value& key) const override;
  void Set(const Value& key, const Value& value) const override;
  const Value::List& Items() const override;
  Value::Pairs Pairs() const override;

 private:
  std::shared_ptr<LuaState> state_;
  int slot_;
  const void* identity_;
  bool isFunction_;
  bool isTable_;
  mutable Value::List items_;
};

}  // namespace engine
