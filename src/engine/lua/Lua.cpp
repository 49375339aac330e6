/*
 * Opens a world of scripts, feeds it code and hands out its tables and functions. Script text
 * comes through one Source that all states share: Run reads it directly, while require reaches it
 * through Search, which the constructor puts among package.loaders. Scripts and openers run inside
 * a StackScope, on the coroutine that is running, and only their first result is kept. After
 * Close, Open, Run and RunText give an empty Value.
 */
#include "engine/lua/Lua.h"

#include "engine/lua/Classes.h"
#include "engine/lua/LuaState.h"

namespace engine {
namespace {

Lua::Source& TheSource() {
  static Lua::Source source;
  return source;
}

std::string Read(const std::string& name) {
  std::optional<std::string> text;
  // The copy keeps the function alive even if it calls SetSource while it runs.
  if (const Lua::Source source = TheSource()) text = source(name);
  if (!text) throw ScriptError("there is no script \"" + name + "\"", {});
  return *std::move(text);
}

// What require asks for a module that is not preloaded: its function.
int Search(lua_State* lua) {
  try {
    const std::string name = luaL_checkstring(lua, 1);
    LuaState::Load(lua, Read(name), name);
    return 1;
  } catch (const std::exception& error) {
    lua_pushstring(lua, error.what());
  }
  // Raised only here, because lua_error doesn't return: by now the name and the caught exception
  // have been destroyed.
  return lua_error(lua);
}

// Runs the function that lies on the stack above the scope's top.
Value FirstResult(LuaState& state, lua_State* lua, const StackScope& stack, int arguments) {
  state.Run(lua, arguments);
  // With a scope's top of 3, the first result lies at 4. A top still at 3 means that the script
  // returned nothing.
  return lua_gettop(lua) > stack.Top() ? state.Read(lua, stack.Top() + 1) : Value();
}

Value Global(const std::shared_ptr<LuaState>& state, int pseudoIndex, const char* field = nullptr) {
  lua_State* lua = state ? state->Running() : nullptr;
  if (!lua) return {};
  const StackScope stack(state, lua);
  lua_pushvalue(lua, pseudoIndex);
  if (field) lua_getfield(lua, -1, field);
  return state->Read(lua, -1);
}

}  // namespace

Lua::Lua() {
  RegisterScriptClasses();
  state_ = std::make_shared<LuaState>();
  lua_State* lua = state_->Main();

  // Modules come from the preload table or from the source, never straight from the disk.
  lua_getglobal(lua, "package");
  lua_getfield(lua, -1, "loaders");
  lua_pushcfunction(lua, Search);
  // Slot 1, which looks into package.preload, stays. Search takes the place of Lua's own file
  // loader in 2, and the loaders of C libraries in 3 and 4 are cleared.
  lua_rawseti(lua, -2, 2);
  for (int i = 3; i <= 4; ++i) {
    lua_pushnil(lua);
    lua_rawseti(lua, -2, i);
  }
  lua_settop(lua, 0);

  for (const char* name : {"Log", "Ray", "Bounds", "Clock", "App"}) Add(name);
}

void Lua::SetSource(Source source) {
  TheSource() = std::move(source);
}

Value Lua::Open(Opener opener, const std::string& name) {
  lua_State* lua = state_ ? state_->Running() : nullptr;
  if (!lua) return {};
  const std::shared_ptr<LuaState> state = state_;
  const StackScope stack(state, lua);
  lua_pushcfunction(lua, opener);
  lua_pushstring(lua, name.c_str());
  Value module = FirstResult(*state, lua, stack, 1);
  // require looks into this table first, so it finds the module there without asking any loader.
  if (!name.empty() && !module.IsNone()) LoadedModules().Set(name, module);
  return module;
}

void Lua::Preload(const std::string& name, Opener opener) {
  lua_State* lua = state_->Running();
  lua_getglobal(lua, "package");
  lua_getfield(lua, -1, "preload");
  lua_pushcfunction(lua, opener);
  lua_setfield(lua, -2, name.c_str());
  lua_pop(lua, 2);
}

LuaTable Lua::Globals() const {
  return LuaTable(Global(state_, LUA_GLOBALSINDEX));
}
LuaTable Lua::LoadedModules() const {
  return LuaTable(Global(state_, LUA_REGISTRYINDEX, "_LOADED"));
}

bool Lua::Add(const std::string& name) {
  // A class hides an enumeration of the same name.
  if (const ClassInfo* type = ClassInfo::Find(name))
    state_->Place(*type);
  else if (const EnumInfo* enumeration = EnumInfo::Find(name))
    state_->Place(*enumeration);
  else
    return false;
  return true;
}

void Lua::AddAll() {
  for (const ClassInfo* type : ClassInfo::All()) state_->Place(*type);
  for (const EnumInfo* enumeration : EnumInfo::All()) state_->Place(*enumeration);
}

void Lua::RegisterAside(std::function<void()> registration) {
  registration_ = std::make_unique<BackgroundThread>(std::move(registration));
}

Value Lua::RunText(std::string_view text, const std::string& name) {
  lua_State* lua = state_ ? state_->Running() : nullptr;
  if (!lua) return {};
  const std::shared_ptr<LuaState> state = state_;  // the script may close this
  const StackScope stack(state, lua);
  LuaState::Load(lua, text, name);
  return FirstResult(*state, lua, stack, 0);
}
Value Lua::Run(const std::string& name) {
  // The script is read before RunText looks at the stack, so a missing one throws with nothing to
  // undo.
  return state_ ? RunText(Read(name), name) : Value();
}
Value Lua::Require(const std::string& name) {
  return Function("require")(name);
}

LuaFunction Lua::Function(std::string_view name) const {
  LuaTable table = Globals();
  // For "a.b.c" this goes from the globals to table a, then to b, and leaves "c" for the lookup
  // below. A name without a dot is looked up in the globals at once.
  for (size_t dot; (dot = name.find('.')) != name.npos; name.remove_prefix(dot + 1))
    table = table.Table(name.substr(0, dot));
  return table.Function(name);
}

int Lua::Collect(Collector option, int data) {
  lua_State* lua = state_ ? state_->Running() : nullptr;
  return lua ? lua_gc(lua, static_cast<int>(option), data) : 0;
}

void Lua::Close() {
  // The registration may still be working on this state, so it has to end before the state closes.
  if (registration_) registration_->Wait();
  registration_.reset();
  if (state_) state_->Close();
  // Gives up only this owner's share. Held references and open StackScopes have their own, and the
  // last scope to end finishes a close that a script asked for.
  state_.reset();
}

}  // namespace engine
