/*
 * Shows engine code the arguments of a script's call, and takes its results, through the Call
 * interface. Both use the stack of the calling coroutine: argument 0 lies at first_, and each Give
 * method pushes one value on top and counts it. The state and the coroutine are only borrowed, so
 * a LuaCall must not outlive the call.
 */
#pragma once

#include <algorithm>

#include "engine/lua/LuaState.h"

namespace engine {

// The arguments and results of a call from a script.
class LuaCall final : public Call {
 public:
  // The first argument lies at that place of the stack. All are read before the first result is given.
  LuaCall(LuaState& state, lua_State* lua, int first) : state_(state), lua_(lua), first_(first) {}

  int Results() const { return results_; }

  // With first_ at 2 and a top of 4 there are three arguments. Results raise the top too, so after
  // the first Give this would count them as well.
  int Count() const override { return std::max(lua_gettop(lua_) - first_ + 1, 0); }
  Kind KindAt(int at) override { return state_.KindAt(lua_, first_ + at); }
  bool Flag(int at) override;
  int32_t Int(int at) override;
  int64_t Long(int at) override;
  double Number(int at) override;
  std::string_view Text(int at) override;
  Target At(int at, const ClassInfo* wanted) override;
  Value Any(int at) override { return state_.Read(lua_, first_ + at); }

  void GiveFlag(bool flag) override {
    lua_pushboolean(lua_, flag);
    ++results_;
  }
  void GiveInt(int32_t number) override {
    lua_pushinteger(lua_, number);
    ++results_;
  }
  void GiveNumber(double number) override {
    lua_pushnumber(lua_, number);
    ++results_;
  }
  void GiveText(std::string_view text) override {
    lua_pushlstring(lua_, text.data(), text.size());
    ++results_;
  }
  void GiveTarget(void* pointer, const ClassInfo* type) override {
    state_.PushPointer(lua_, pointer, type);
    ++results_;
  }
  void Give(const Value& value) override {
    state_.Push(lua_, value);
    ++results_;
  }

 private:
  // LUA_TNONE, for a place beyond the top, is less than LUA_TNIL, so a test for <= LUA_TNIL covers
  // both.
  int TypeAt(int at) const { return lua_type(lua_, first_ + at); }
  [[noreturn]] void Refuse(int at, const char* wanted) const;

  LuaState& state_;
  lua_State* lua_;
  int first_;
  int results_ = 0;
};

}  // namespace engine
