/*
 * Converts what a script passed into the types that engine code asks for. Each reader looks at the
 * Lua type first, takes what can stand for the wanted type, and otherwise ends in Refuse, whose
 * ValueError names the argument. LuaJIT's 64-bit integers arrive as cdata and take paths of their
 * own.
 */
#include "engine/lua/LuaCall.h"

#include "engine/core/Convert.h"
#include "engine/lua/LuaBox.h"

namespace engine {

static constexpr int cdata = 10;  // the type of LuaJIT's own values

void LuaCall::Refuse(int at, const char* wanted) const {
  const char* given = TypeAt(at) <= LUA_TNIL ? "nothing" : lua_typename(lua_, TypeAt(at));
  // Places count from 0 here, but from 1 in the message.
  throw ValueError("argument " + std::to_string(at + 1) + ": expected " + wanted + ", got " + given);
}

// Flags and numbers stand for each other: 0 is false.
bool LuaCall::Flag(int at) {
  if (TypeAt(at) == LUA_TNUMBER) return lua_tonumber(lua_, first_ + at) != 0;
  // Nil and a missing argument have types below boolean, so they pass and read as false.
  if (TypeAt(at) > LUA_TBOOLEAN) Refuse(at, "a flag");
  return lua_toboolean(lua_, first_ + at);
}

int32_t LuaCall::Int(int at) {
  // Zero stands for everything that is no number.
  if (const lua_Integer number = lua_tointeger(lua_, first_ + at)) return static_cast<int32_t>(number);
  return static_cast<int32_t>(Long(at));
}

int64_t LuaCall::Long(int at) {
  switch (TypeAt(at)) {
    case LUA_TBOOLEAN:
      return lua_toboolean(lua_, first_ + at);
    case LUA_TNUMBER: {
      const Value number(lua_tonumber(lua_, first_ + at));
      // From 2^63 on, a number no longer fits the signed range. It is read as unsigned and keeps
      // its bits, so 2^63 arrives as the lowest int64_t.
      return number.Number() < 0x1p63 ? number.Integer() : static_cast<int64_t>(number.Unsigned());
    }
    case LUA_TSTRING:
      return detail::LongFromText(Text(at));
    case cdata:
      return state_.ReadLong(lua_, first_ + at);
    default:
      Refuse(at, "a number");
  }
}

double LuaCall::Number(int at) {
  switch (TypeAt(at)) {
    case LUA_TSTRING:
      if (!lua_isnumber(lua_, first_ + at)) Refuse(at, "a number");
      [[fallthrough]];
    case LUA_TNUMBER:
      return lua_tonumber(lua_, first_ + at);
    case cdata:
      return Any(at).Number();
    default:
      Refuse(at, "a number");
  }
}

std::string_view LuaCall::Text(int at) {
  switch (TypeAt(at)) {
    case LUA_TNONE:
    case LUA_TNIL:
      return {};
    case cdata:
      state_.PushBase(lua_, "textOf");
      lua_pushvalue(lua_, first_ + at);
      lua_call(lua_, 1, 1);
      // The text replaces the argument on the stack, which keeps it from being collected while the
      // view is in use. lua_tolstring likewise turns a number into a string in place, so later
      // readers find a string there.
      lua_replace(lua_, first_ + at);
      [[fallthrough]];
    case LUA_TNUMBER:
    case LUA_TSTRING: {
      size_t size = 0;
      const char* text = lua_tolstring(lua_, first_ + at, &size);
      return {text, size};
    }
    default:
      Refuse(at, "a text");
  }
}

Call::Target LuaCall::At(int at, const ClassInfo* wanted) {
  if (TypeAt(at) <= LUA_TNIL) return {};
  const LuaBox* box = LuaBox::At(lua_, first_ + at);
  if (!box) Refuse(at, wanted ? wanted->Name().c_str() : "an object");
  if (box->isObject && wanted && box->type->Is(wanted)) {
    Object* object = box->object.Get();
    // An object that is gone gives null for both, not an error.
    return {object ? wanted->CastKnown(object) : nullptr, object};
  }
  return detail::Related(Any(at), wanted);
}

}  // namespace engine
