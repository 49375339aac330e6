/*
 * Turns described classes and enums into Lua tables and carries calls from scripts back into C++.
 * A class is built on first use, after its base, and classes_ keeps the registry slots of its
 * table and of its instances' metatable. Its methods, fields and events become closures over a
 * Binding, and CallMember serves them all: it checks the receiver, chooses an overload, runs the
 * nil check and then the call. A C++ exception there becomes a Lua error only after its catch
 * block has ended.
 */
#include <algorithm>

#include "engine/core/Log.h"
#include "engine/lua/LuaBox.h"
#include "engine/lua/LuaCall.h"
#include "engine/lua/LuaTable.h"

// Described classes as scripts see them.
namespace engine {
namespace {

// Raises nothing itself: it leaves the message on the stack, with the script line that made the
// call in front, and the caller goes on to lua_error.
int RaiseAgain(lua_State* lua, const std::string& message) {
  luaL_where(lua, 1);
  lua_pushlstring(lua, message.data(), message.size());
  lua_concat(lua, 2);
  return 1;
}

int ToText(lua_State* lua) {
  const LuaBox* box = LuaBox::At(lua, 1);
  if (!box || !box->Self())
    lua_pushliteral(lua, "nil");
  else if (box->isObject)
    lua_pushstring(lua, box->object->Label().c_str());
  else
    lua_pushstring(lua, box->type ? box->type->Name().c_str() : "operation");
  return 1;
}

// Static operations may be called through an object, too. Of those that take an object first, it is that one.
bool IsOnlyBeforeColon(const LuaBox* box, const ClassInfo* type,
                       std::span<const ClassInfo::Method* const> overloads) {
  // With a text parameter first, door:Find("a") drops the door and reads "a" as the first
  // argument. One overload that starts with Object, Any or Rest is enough to keep the door as an
  // argument. Static fields come without overloads, so nothing is dropped for them.
  return !overloads.empty() && box && box->type && box->type->Is(type) &&
         std::ranges::none_of(overloads, [](const ClassInfo::Method* each) {
           const Kind first = each->parameters->kind;
           return first == Kind::Object || first == Kind::Any || first == Kind::Rest;
         });
}

}  // namespace

// Scripts can find what awaits this among the keys of a weak table, and call it. So a record that was found
// then lasts as long as the calls that are under way.
int LuaState::Collect(lua_State* lua) {
  if (LuaBox* box = LuaBox::At(lua, 1)) {
    LuaState& state = Of(lua);
    if (state.calls_ > 0) state.collected_.push_back(std::move(box->record));
    // The userdata's memory stays reachable for scripts after this call, so the mark that PushBox
    // set goes before the content does.
    box->mark = nullptr;
    box->~LuaBox();
  }
  return 0;
}

// Compares what the boxes stand for, not the boxes. Two whose Self() is null are equal, whatever
// they held before.
int LuaState::Equal(lua_State* lua) {
  const LuaBox* one = LuaBox::At(lua, 1);
  const LuaBox* other = LuaBox::At(lua, 2);
  lua_pushboolean(lua, one && other && one->Self() == other->Self());
  return 1;
}

// A box whose object is gone is still a userdata to Lua, so a comparison with nil would miss it.
int LuaState::IsNil(lua_State* lua) {
  const LuaBox* box = LuaBox::At(lua, 1);
  lua_pushboolean(lua, lua_isnoneornil(lua, 1) || (box && !box->Self()));
  return 1;
}

int LuaState::Print(lua_State* lua) {
  std::string line;
  for (int i = 1, count = lua_gettop(lua); i <= count; ++i) {
    // The global is looked up for each value, so a tostring that scripts have replaced is used
    // here too.
    lua_getglobal(lua, "tostring");
    lua_pushvalue(lua, i);
    lua_call(lua, 1, 1);
    if (i > 1) line += '\t';
    if (const char* text = lua_tostring(lua, -1)) line += text;
    lua_pop(lua, 1);
  }
  Log::Info(line);
  return 0;
}

int LuaState::CallMember(lua_State* lua) {
  const auto& binding = *static_cast<const Binding*>(lua_touserdata(lua, lua_upvalueindex(1)));
  const RunningScope running(*binding.state, lua);
  try {
    binding.state->CheckMemory(lua);
    void* self = nullptr;
    const LuaBox* box = LuaBox::At(lua, 1);
    bool hasObject = true;
    if (binding.isStatic) {
      hasObject = IsOnlyBeforeColon(box, binding.type, binding.overloads);
    } else {
      if (!box || !box->type || (box->type != binding.type && !box->type->Is(binding.type)))
        throw ValueError("it needs a " + binding.type->Name() + " before the colon");
      self = box->Self();
      if (!self) throw NullReference();
    }
    // Arguments start at 2 behind an object and at 1 otherwise.
    LuaCall call(*binding.state, lua, hasObject ? 2 : 1);
    auto run = binding.run;
    NilCheck nilCheck = binding.nilCheck;
    // PushClass leaves run empty for a name with several forms. The nil check then has to come
    // from the chosen form as well, since parameters differ between forms.
    if (!run) {
      const ClassInfo::Method* method = Choose(binding.overloads, call);
      if (!method) throw ValueError("no form of it takes these arguments");
      run = method->call.run;
      nilCheck = method->nilCheck;
    }
    if (nilCheck) nilCheck(call);
    run(self, call);
    return call.Results();
  } catch (const ScriptError& error) {
    lua_pushstring(lua, error.what());  // it names its place
  } catch (const std::exception& error) {
    RaiseAgain(lua, binding.type->Name() + "." + binding.name + ": " + error.what());
  }
  return lua_error(lua);
}

// Runs a C++ function that PushReference wrapped. The copied shared pointer keeps the function
// alive through the call, even if a script drops the closure meanwhile.
int LuaState::CallNative(lua_State* lua) {
  LuaState& state = Of(lua);
  const RunningScope running(state, lua);
  try {
    state.CheckMemory(lua);
    const auto function =
        std::static_pointer_cast<ScriptReference>(LuaBox::At(lua, lua_upvalueindex(1))->record);
    Value::List arguments;
    for (int i = 1, count = lua_gettop(lua); i <= count; ++i) arguments.push_back(state.Read(lua, i));
    const Value::List results = function->Call(arguments);
    for (const Value& result : results) state.Push(lua, result);
    return static_cast<int>(results.size());
  } catch (const ScriptError& error) {
    lua_pushstring(lua, error.what());
  } catch (const std::exception& error) {
    RaiseAgain(lua, error.what());
  }
  return lua_error(lua);
}

// The closure holds only the Binding's address, so bindings_ must neither move nor drop an element
// while scripts can still call it.
void LuaState::PushMember(lua_State* lua, Binding binding) {
  binding.state = this;
  lua_pushlightuserdata(lua, &bindings_.emplace_back(std::move(binding)));
  lua_pushcclosure(lua, CallMember, 1);
}

void LuaState::PushMetatable(lua_State* lua, const ClassInfo* type) {
  if (!type) type = classOf<Object>;
  // Called only so that classes_ has an entry for the type; the class table itself is popped
  // again.
  PushClass(lua, *type);
  lua_pop(lua, 1);
  lua_rawgeti(lua, LUA_REGISTRYINDEX, classes_[type].metatable);
}

void LuaState::PushClass(lua_State* lua, const ClassInfo& type) {
  if (const auto found = classes_.find(&type); found != classes_.end())
    return lua_rawgeti(lua, LUA_REGISTRYINDEX, found->second.table);

  lua_checkstack(lua, 24);
  PushBase(lua, "class");
  lua_pushstring(lua, type.Name().c_str());
  if (type.Base())
    PushClass(lua, *type.Base());
  else
    lua_pushnil(lua);

  const auto set = [&](int table, const std::string& name, auto run, bool isStatic, NilCheck nilCheck) {
    // A field without a write call gets no entry among the writers, and likewise for readers.
    if (!run) return;
    PushMember(lua, {.type = &type, .run = run, .isStatic = isStatic, .name = name, .nilCheck = nilCheck});
    lua_setfield(lua, table, name.c_str());
  };

  lua_newtable(lua);
  const int methods = lua_gettop(lua);
  // Three forms of one name give one closure: the first gathers all three, and the other two find
  // the name taken and are skipped.
  for (const ClassInfo::Method& method : type.OwnMethods()) {
    lua_getfield(lua, methods, method.name.c_str());
    const bool isDone = !lua_isnil(lua, -1);
    lua_pop(lua, 1);
    if (isDone) continue;
    Binding binding{.type = &type,
                    .run = method.call.run,
                    .isStatic = method.isStatic,
                    .name = method.name,
                    .nilCheck = method.nilCheck};
    for (const ClassInfo::Method& each : type.OwnMethods())
      if (each.name == method.name && each.isStatic == method.isStatic)
        binding.overloads.push_back(&overloads_.emplace_back(each));
    // A single form keeps its run, which spares CallMember the choice on each call.
    if (binding.overloads.size() > 1) binding.run = nullptr;
    PushMember(lua, std::move(binding));
    lua_setfield(lua, methods, method.name.c_str());
  }

  // Leaves four tables on the stack in a fixed order: readers and writers of the instance fields,
  // then the same for statics. The readers lie just below the writers.
  for (const auto* fields : {&type.OwnFields(), &type.OwnStatics()}) {
    lua_newtable(lua);
    lua_newtable(lua);
    const int writers = lua_gettop(lua);
    for (const ClassInfo::Field& field : *fields) {
      set(writers - 1, field.name, field.read.run, field.isStatic, {});
      set(writers, field.name, field.write.run, field.isStatic, field.nilCheck);
    }
  }

  lua_newtable(lua);
  const int events = lua_gettop(lua);
  // Each event is a pair, with add at 1 and remove at 2.
  for (const ClassInfo::Event& event : type.OwnEvents()) {
    lua_createtable(lua, 2, 0);
    PushMember(lua, {.type = &type, .run = event.add.run, .isStatic = false, .name = event.name});
    lua_rawseti(lua, -2, 1);
    PushMember(lua, {.type = &type, .run = event.remove.run, .isStatic = false, .name = event.name});
    lua_rawseti(lua, -2, 2);
    lua_setfield(lua, events, event.name.c_str());
  }

  lua_call(lua, 8, 2);  // the class and the metatable of its instances
  static constexpr luaL_Reg functions[] = {{"__gc", Collect}, {"__tostring", ToText}, {nullptr, nullptr}};
  luaL_register(lua, nullptr, functions);
  // LuaJIT uses __eq on two userdata only if both metatables hold the same function value, and
  // pushing a C function makes a new value each time. So it is taken from the base here, and boxes
  // of different classes can be compared.
  PushBase(lua, "equal");
  lua_setfield(lua, -2, "__eq");
  // Taking the reference pops the metatable, which leaves the class table on top for the
  // constants.
  const int metatable = luaL_ref(lua, LUA_REGISTRYINDEX);
  for (const auto& [name, value] : type.OwnConstants()) {
    Push(lua, value);
    lua_setfield(lua, -2, name.c_str());
  }
  // luaL_ref pops what it stores, so a copy is stored and the class table remains as the result.
  lua_pushvalue(lua, -1);
  classes_[&type] = {metatable, luaL_ref(lua, LUA_REGISTRYINDEX)};
}

void LuaState::Place(const ClassInfo& type) {
  PushBase(main_, "place");
  lua_pushstring(main_, type.Name().c_str());
  PushClass(main_, type);
  lua_call(main_, 2, 0);
}

// Members become plain numbers, exact up to 2^53. Two names with one value both stay.
void LuaState::Place(const EnumInfo& type) {
  PushBase(main_, "place");
  lua_pushstring(main_, type.Name().c_str());
  lua_newtable(main_);
  for (const EnumInfo::Member& member : type.Members()) {
    lua_pushnumber(main_, static_cast<double>(member.value));
    lua_setfield(main_, -2, member.name.c_str());
  }
  lua_call(main_, 2, 0);
}

}  // namespace engine
