/*
 * Carries values between C++ and the Lua stack. Push picks a Lua form by a Value's content and
 * Read goes the other way, while KindAt only classifies. Objects and records travel as LuaBox
 * userdata, found again by address through the boxes_ table, and what has no C++ form comes back
 * as a LuaReference. Integers of 64 bits pass through shared memory cells, since a Lua number is
 * exact only up to 2^53.
 */
#include <algorithm>
#include <cmath>

#include "engine/core/Convert.h"
#include "engine/core/SharedRecords.h"
#include "engine/lua/LuaBox.h"
#include "engine/lua/LuaReference.h"
#include "engine/lua/LuaState.h"

// Values on the stack.
namespace engine {
namespace {

constexpr int cdata = 10;  // the type of LuaJIT's own values

// Rows are indexed by the kind minus Kind::Vector2, as is tuples_, so the order has to match that
// of the enum. A new tuple kind needs a row here and a metatable there.
constexpr const char* parts[6][4] = {{"x", "y"},           {"x", "y", "z"},
                                     {"x", "y", "z", "w"}, {"x", "y", "z", "w"},
                                     {"r", "g", "b", "a"}, {"x", "y", "width", "height"}};

constexpr int CountOf(Kind kind) {
  return kind == Kind::Vector2 ? 2 : kind == Kind::Vector3 ? 3 : 4;
}

template <class T>
inline constexpr Kind tupleKind = Kind::None;
template <detail::Tuple T>
inline constexpr Kind tupleKind<T> = detail::TupleKind<T>();

}  // namespace

// Leaves exactly one value on top. Lists and maps call it again for their content, and each level
// reserves its own stack space.
void LuaState::Push(lua_State* lua, const Value& value) {
  lua_checkstack(lua, 8);
  std::visit(
      [&](const auto& content) {
        using C = std::decay_t<decltype(content)>;
        if constexpr (std::is_same_v<C, std::monostate>) {
          lua_pushnil(lua);
        } else if constexpr (std::is_same_v<C, bool>) {
          lua_pushboolean(lua, content);
        } else if constexpr (std::is_same_v<C, int64_t> || std::is_same_v<C, uint64_t>) {
          // Unsigned numbers travel as the same bits: 2^64 - 1 is passed as -1, and the flag
          // selects the cell that reads it as unsigned again.
          PushLong(lua, static_cast<int64_t>(content), std::is_signed_v<C>);
        } else if constexpr (std::is_arithmetic_v<C>) {
          lua_pushnumber(lua, content);
        } else if constexpr (std::is_same_v<C, std::string>) {
          lua_pushlstring(lua, content.data(), content.size());
        } else if constexpr (detail::Tuple<C>) {
          // Relies on a tuple being nothing but floats, in the order of its row in parts.
          PushTuple(lua, tupleKind<C>, reinterpret_cast<const float*>(&content));
        } else if constexpr (std::is_same_v<C, Ref<Object>>) {
          PushObject(lua, content.Get(), nullptr);
        } else if constexpr (std::is_same_v<C, Record>) {
          if (!content.data)
            lua_pushnil(lua);
          else if (!content.type)
            throw ValueError("the record's class is not registered");
          else
            PushBox(lua, content.type,
                    content.type->IsObject() ? content.type->ToObject(content.data.get()) : nullptr,
                    content.data);
        } else if constexpr (std::is_same_v<C, std::shared_ptr<ScriptReference>>) {
          PushReference(lua, content);
        } else if constexpr (std::is_same_v<C, std::shared_ptr<const Value::List>>) {
          lua_createtable(lua, static_cast<int>(content->size()), 0);
          for (size_t i = 0; i < content->size(); ++i) {
            // An empty item leaves a hole, and those after it keep their positions.
            Push(lua, (*content)[i]);
            lua_rawseti(lua, -2, static_cast<int>(i + 1));
          }
        } else {
          lua_newtable(lua);
          for (const auto& [key, item] : *content) {
            Push(lua, key);
            // Lua raises an error for a nil key, so a pair whose key is empty or a dead object is
            // left out.
            if (lua_isnil(lua, -1)) {
              lua_pop(lua, 1);
              continue;
            }
            Push(lua, item);
            lua_rawset(lua, -3);
          }
        }
      },
      value.Raw());
}

void LuaState::PushReference(lua_State* lua, const std::shared_ptr<ScriptReference>& reference) {
  const auto* own = dynamic_cast<const LuaReference*>(reference.get());
  // A slot is an index into one state's registry and means nothing in another, so a reference from
  // elsewhere becomes nil.
  if (!reference || !reference->Identity() || (own && own->State() != this)) return lua_pushnil(lua);
  if (own) return lua_rawgeti(lua, LUA_REGISTRYINDEX, own->Slot());
  // Any other reference is C++ code: it is boxed without a type and becomes the upvalue that
  // CallNative reads.
  PushBox(lua, nullptr, nullptr, reference);
  lua_pushcclosure(lua, CallNative, 1);
}

void LuaState::PushTuple(lua_State* lua, Kind kind, const float* numbers) {
  const int index = static_cast<int>(kind) - static_cast<int>(Kind::Vector2);
  const int count = CountOf(kind);
  lua_createtable(lua, 0, count);
  for (int i = 0; i < count; ++i) {
    lua_pushnumber(lua, numbers[i]);
    lua_setfield(lua, -2, parts[index][i]);
  }
  // The metatable is what tells KindAt that this is a tuple and not a plain table.
  lua_rawgeti(lua, LUA_REGISTRYINDEX, tuples_[index]);
  lua_setmetatable(lua, -2);
}

// Writes the number to the cell's memory and has Lua read element 0, which gives a new 64-bit
// value. The cell is free for the next number right after.
void LuaState::PushLong(lua_State* lua, int64_t number, bool isSigned) {
  *memory_[isSigned] = number;
  lua_rawgeti(lua, LUA_REGISTRYINDEX, cells_[isSigned]);
  lua_pushinteger(lua, 0);
  lua_gettable(lua, -2);
  lua_remove(lua, -2);
}

// The index has to be absolute: two values are pushed before it is used, so -1 would name the 0.
// The result is the bare bits, and Read casts them for unsigned values.
int64_t LuaState::ReadLong(lua_State* lua, int index) {
  lua_rawgeti(lua, LUA_REGISTRYINDEX, cells_[0]);
  lua_pushinteger(lua, 0);
  lua_pushvalue(lua, index);
  lua_settable(lua, -3);
  lua_pop(lua, 1);
  return *memory_[0];
}

void LuaState::PushPointer(lua_State* lua, void* pointer, const ClassInfo* type) {
  // Tested before the type, so a null result of an unregistered class is nil and not an error.
  if (!pointer) return lua_pushnil(lua);
  if (!type) throw ValueError("the result's class is not registered");
  if (type->IsObject())
    PushObject(lua, type->ToObject(pointer), type);
  else
    PushBox(lua, type, nullptr, Share(pointer, type));
}

void LuaState::PushObject(lua_State* lua, Object* object, const ClassInfo* type) {
  if (!object || !object->IsAlive()) return lua_pushnil(lua);
  lua_rawgeti(lua, LUA_REGISTRYINDEX, boxes_);
  lua_pushlightuserdata(lua, object);
  lua_rawget(lua, -2);
  lua_remove(lua, -2);
  // An address can be used again by a later object, so the box found is compared with the object
  // before it is given out.
  if (const LuaBox* box = LuaBox::At(lua, -1); box && box->isObject && box->object == object) return;
  lua_pop(lua, 1);
  // The object's own class goes before the declared one, so scripts see the members of the derived
  // class.
  const ClassInfo* own = ClassInfo::Of(*object);
  PushBox(lua, own ? own : type ? type : classOf<Object>, object, nullptr);
}

// One that scripts hold already is given again, so it can be a key.
void LuaState::PushBox(lua_State* lua, const ClassInfo* type, Object* object, std::shared_ptr<void> record) {
  void* key = object ? static_cast<void*>(object) : record.get();
  lua_rawgeti(lua, LUA_REGISTRYINDEX, boxes_);
  lua_pushlightuserdata(lua, key);
  lua_rawget(lua, -2);
  const LuaBox* present = LuaBox::At(lua, -1);
  // The address alone is not enough. A record and its first field can share one, which the type
  // tells apart, and a freed address can belong to a new record, which the owner tells apart.
  if (present && present->type == type && present->Self() == key && !present->record.owner_before(record) &&
      !record.owner_before(present->record)) {
    lua_remove(lua, -2);
    return;
  }
  lua_pop(lua, 1);

  // The box is complete before it gets its metatable, so __gc can't meet unbuilt memory.
  new (lua_newuserdata(lua, sizeof(LuaBox)))
      LuaBox{&LuaBox::ours, type, object != nullptr, object, std::move(record)};
  PushMetatable(lua, type);
  lua_setmetatable(lua, -2);
  lua_pushlightuserdata(lua, key);
  lua_pushvalue(lua, -2);
  lua_rawset(lua, -4);
  lua_remove(lua, -2);
}

Kind LuaState::KindAt(lua_State* lua, int index) {
  switch (lua_type(lua, index)) {
    case LUA_TNONE:
    case LUA_TNIL:
      return Kind::None;
    case LUA_TBOOLEAN:
      return Kind::Flag;
    case LUA_TNUMBER: {
      const double number = lua_tonumber(lua, index);
      if (number != std::floor(number)) return Kind::Float;
      // Takes in the unsigned 32-bit range as well: 4294967295 is Int32 and 4294967296 is Int64.
      // NaN has left as Float above, as it is unequal to itself.
      return number >= -0x1p31 && number < 0x1p32 ? Kind::Int32 : Kind::Int64;
    }
    case LUA_TSTRING:
      return Kind::Text;
    case LUA_TFUNCTION:
      return Kind::Function;
    case cdata:
      return Kind::Int64;
    case LUA_TTABLE: {
      if (!lua_getmetatable(lua, index)) return Kind::Table;
      // A tuple's metatable holds the address of its entry in tupleMarks at 1. Anything else there
      // matches no entry, so the table is a plain one.
      lua_rawgeti(lua, -1, 1);
      const void* mark = lua_touserdata(lua, -1);
      lua_pop(lua, 2);
      const auto* found = std::ranges::find(tupleMarks, mark, [](const Kind& each) { return &each; });
      return found == std::end(tupleMarks) ? Kind::Table : *found;
    }
    default: {
      const LuaBox* box = LuaBox::At(lua, index);
      return !box ? Kind::Any : box->Self() ? Kind::Object : Kind::None;
    }
  }
}

Value LuaState::Read(lua_State* lua, int index) {
  // Values are pushed further down, which would shift a negative index.
  if (index < 0) index += lua_gettop(lua) + 1;
  lua_checkstack(lua, 8);
  switch (lua_type(lua, index)) {
    case LUA_TNONE:
    case LUA_TNIL:
      return {};
    case LUA_TBOOLEAN:
      return lua_toboolean(lua, index) != 0;
    case LUA_TNUMBER: {
      const double number = lua_tonumber(lua, index);
      // Narrower than KindAt: 3000000000 counts as Int32 there but is read as a double here, since
      // it doesn't fit int32_t.
      if (number == std::floor(number) && std::abs(number) < 0x1p31) return static_cast<int32_t>(number);
      return number;
    }
    case LUA_TSTRING: {
      size_t size = 0;
      const char* text = lua_tolstring(lua, index, &size);
      return std::string(text, size);
    }
    case cdata: {
      // A helper in Lua tells the cdata apart: 1 is signed, 2 is unsigned, and other kinds are
      // kept as a reference.
      PushBase(lua, "kindOf");
      lua_pushvalue(lua, index);
      lua_call(lua, 1, 1);
      const int kind = static_cast<int>(lua_tointeger(lua, -1));
      lua_pop(lua, 1);
      if (kind == 1) return ReadLong(lua, index);
      if (kind == 2) return static_cast<uint64_t>(ReadLong(lua, index));
      break;
    }
    case LUA_TTABLE:
      if (const Kind kind = KindAt(lua, index); kind != Kind::Table) return ReadTuple(lua, index, kind);
      break;
    case LUA_TFUNCTION:
      // A wrapped C++ function is unwrapped to the reference it was made from. The box outlives
      // the pop because the function on the stack still holds it.
      if (lua_tocfunction(lua, index) == CallNative) {
        lua_getupvalue(lua, index, 1);
        const LuaBox* box = LuaBox::At(lua, -1);
        lua_pop(lua, 1);
        return std::static_pointer_cast<ScriptReference>(box->record);
      }
      break;
    default:
      if (const LuaBox* box = LuaBox::At(lua, index)) {
        // A box that shares ownership is read as a Record, so that the ownership goes along with
        // the value.
        if (box->isObject && !box->record) return box->object.Reference();
        return box->Self() ? Value(Record{box->record, box->type}) : Value();
      }
  }
  // Reached by plain tables, script functions, other cdata, foreign userdata and threads.
  lua_pushvalue(lua, index);
  return std::shared_ptr<ScriptReference>(std::make_shared<LuaReference>(shared_from_this(), lua));
}

// Needs an absolute index, as the name is pushed before the lookup. A part that is missing or no
// number reads 0, so a Vector3 with only x = 1 gives (1, 0, 0).
Value LuaState::ReadTuple(lua_State* lua, int index, Kind kind) {
  float numbers[4] = {};
  for (int i = 0; i < CountOf(kind); ++i) {
    lua_pushstring(lua, parts[static_cast<int>(kind) - static_cast<int>(Kind::Vector2)][i]);
    lua_rawget(lua, index);
    numbers[i] = static_cast<float>(lua_tonumber(lua, -1));
    lua_pop(lua, 1);
  }
  const auto [x, y, z, w] = numbers;
  switch (kind) {
    case Kind::Vector2:
      return Vector2{x, y};
    case Kind::Vector3:
      return Vector3{x, y, z};
    case Kind::Vector4:
      return Vector4{x, y, z, w};
    case Kind::Quaternion:
      return Quaternion{x, y, z, w};
    case Kind::Color:
      return Color{x, y, z, w};
    default:
      return Rect{x, y, z, w};
  }
}

}  // namespace engine
