/*
 * Holds a Lua value for C++ by a slot in the registry, which keeps it from being collected. Each
 * access fetches it from there onto the running coroutine's stack, inside a StackScope that clears
 * up afterwards. Once the state is closed, reads come back empty and Set does nothing.
 */
#include "engine/lua/LuaReference.h"

#include "engine/lua/LuaState.h"

namespace engine {
LuaReference::LuaReference(std::shared_ptr<LuaState> state, lua_State* lua)
    : state_(std::move(state)),
      identity_(lua_topointer(lua, -1)),
      isFunction_(lua_isfunction(lua, -1)),
      isTable_(lua_istable(lua, -1)) {
  // luaL_ref pops the value, so the initialisers above must have looked at it before.
  slot_ = luaL_ref(lua, LUA_REGISTRYINDEX);
}

LuaReference::~LuaReference() {
  // A closed state has already given up its registry, so there is no slot to free.
  if (lua_State* lua = state_->Main()) luaL_unref(lua, LUA_REGISTRYINDEX, slot_);
}

const void* LuaReference::Identity() const {
  return state_->Main() ? identity_ : nullptr;
}

Value::List LuaReference::Call(std::span<const Value> arguments) const {
  lua_State* lua = state_->Running();
  if (!lua) return {};
  const std::shared_ptr<LuaState> state = state_;  // the call may free this
  const StackScope stack(state_, lua);
  // Pushing through the C API doesn't grow the stack by itself. The 8 leave room for the function
  // and for work during the pushes.
  lua_checkstack(lua, static_cast<int>(arguments.size()) + 8);
  lua_rawgeti(lua, LUA_REGISTRYINDEX, slot_);
  for (const Value& argument : arguments) state->Push(lua, argument);
  state->Run(lua, static_cast<int>(arguments.size()));
  Value::List results;
  for (int i = stack.Top() + 1, end = lua_gettop(lua); i <= end; ++i) results.push_back(state->Read(lua, i));
  return results;
}

Value LuaReference::Get(const Value& key) const {
  lua_State* lua = state_->Running();
  if (!lua || !isTable_) return {};
  const StackScope stack(state_, lua);
  lua_rawgeti(lua, LUA_REGISTRYINDEX, slot_);
  state_->Push(lua, key);
  lua_rawget(lua, -2);
  // A raw read settles most keys without running any script. lua_getmetatable pushes nothing when
  // there is no metatable, so the nil stays on top as the result.
  if (lua_isnil(lua, -1) && lua_getmetatable(lua, -2)) {  // what it inherits
    state_->PushBase(lua, "get");
    lua_rawgeti(lua, LUA_REGISTRYINDEX, slot_);
    state_->Push(lua, key);
    state_->Run(lua, 2);
  }
  return state_->Read(lua, -1);
}

void LuaReference::Set(const Value& key, const Value& value) const {
  lua_State* lua = state_->Running();
  if (!lua || !isTable_) return;
  const StackScope stack(state_, lua);
  state_->PushBase(lua, "set");
  lua_rawgeti(lua, LUA_REGISTRYINDEX, slot_);
  state_->Push(lua, key);
  state_->Push(lua, value);
  state_->Run(lua, 3);
}

const Value::List& LuaReference::Items() const {
  // The list is reused: the next call overwrites what an earlier one returned.
  items_.clear();
  lua_State* lua = state_->Running();
  if (!lua || !isTable_) return items_;
  const StackScope stack(state_, lua);
  lua_rawgeti(lua, LUA_REGISTRYINDEX, slot_);
  const int count = static_cast<int>(lua_objlen(lua, -1));
  for (int i = 1; i <= count; ++i) {
    lua_rawgeti(lua, stack.Top() + 1, i);
    items_.push_back(state_->Read(lua, -1));
    lua_pop(lua, 1);
  }
  return items_;
}

Value::Pairs LuaReference::Pairs() const {
  Value::Pairs pairs;
  lua_State* lua = state_->Running();
  if (!lua || !isTable_) return pairs;
  const StackScope stack(state_, lua);
  lua_rawgeti(lua, LUA_REGISTRYINDEX, slot_);
  // lua_next finds the next entry by the key, so only the value is popped after each round. The
  // final call pops the key itself.
  for (lua_pushnil(lua); lua_next(lua, stack.Top() + 1); lua_pop(lua, 1))
    pairs.emplace_back(state_->Read(lua, -2), state_->Read(lua, -1));
  return pairs;
}

}  // namespace engine
