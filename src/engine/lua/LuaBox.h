#pragma once

#include <luajit-2.1/lua.hpp>
#include <memory>

#include "engine/core/Object.h"

namespace engine {

// The userdata by which a script refers to an object or record. It keeps an asset alive.
struct LuaBox {
  const void* mark;       // tells ours from the userdata of other libraries
  const ClassInfo* type;  // null for an operation of ours
  bool isObject;
  Held<Object> object;
  std::shared_ptr<void> record;  // also owns an object that a script made

  static constexpr char ours = 0;

  // Null for a value that is no such thing.
  static LuaBox* At(lua_State* lua, int index) {
    auto* box = static_cast<LuaBox*>(lua_touserdata(lua, index));
    return box && lua_objlen(lua, index) == sizeof(LuaBox) && box->mark == &ours ? box : nullptr;
  }
  // As the members of its class take it; null once the object is gone.
  void* Self() const { return isObject ? static_cast<void*>(object.Get()) : record.get(); }
};

}  // namespace engine
