#include "engine/lua/LuaState.h"

#include <utility>

#include "engine/lua/BaseScripts.h"
#include "engine/lua/Libraries.h"
#include "engine/lua/LuaBox.h"
#include "engine/lua/LuaTable.h"

namespace engine {
namespace {

// Runs where an error is raised, while its stack still stands.
int KeepStack(lua_State* lua) {
  if (!lua_isstring(lua, 1)) {
    if (!luaL_callmeta(lua, 1, "__tostring"))
      lua_pushfstring(lua, "an error of type %s", luaL_typename(lua, 1));
    lua_replace(lua, 1);
  }
  luaL_traceback(lua, lua, nullptr, 1);
  lua_setfield(lua, LUA_REGISTRYINDEX, "engine.stack");
  lua_settop(lua, 1);
  return 1;
}

std::string PopText(lua_State* lua) {
  size_t size = 0;
  const char* text = lua_tolstring(lua, -1, &size);
  std::string copy = text ? std::string(text, size) : std::string("an error without a text");
  lua_pop(lua, 1);
  return copy;
}

}  // namespace

// For all scripts together; one that wants more gets an error. The limit also keeps texts short enough for
// the libraries in C, which count their bytes in an int. Our own code, which couldn't handle that error, gets
// what it asks for.
static constexpr size_t mostMemory = 256 << 20;

void* LuaState::Allocate(void* self, void* memory, size_t before, size_t size) {
  LuaState& state = *static_cast<LuaState*>(self);
  if (state.isLimited_ && size > before && state.memoryUsed_ + size - before > mostMemory) return nullptr;
  // LuaJIT writes up to 16 bytes behind a full stack. The smallest stack has 376.
  const auto withRoom = [](size_t bytes) { return bytes < 256 ? bytes : bytes + 16; };
  void* pool = nullptr;
  const lua_Alloc allocate = lua_getallocf(state.lender_.get(), &pool);
  void* moved = allocate(pool, memory, withRoom(before), withRoom(size));
  if (moved || size == 0) state.memoryUsed_ += size - before;
  return moved;
}

// The allocator's datum leads from any coroutine to this state.
LuaState::LuaState() {
  if (lender_) main_ = running_ = lua_newstate(Allocate, this);
  if (!main_) throw std::bad_alloc();
  lua_State* lua = main_;
  // An error of Lua's in our own code, which by default ends the program.
  lua_atpanic(lua, [](lua_State* failed) -> int { throw ScriptError(PopText(failed), {}); });
  luaL_openlibs(lua);  // turns the compiler on, whose faults would let scripts reach any memory
  luaJIT_setmode(lua, 0, LUAJIT_MODE_ENGINE | LUAJIT_MODE_OFF);

  lua_newtable(lua);
  lua_createtable(lua, 0, 1);
  lua_pushliteral(lua, "v");
  lua_setfield(lua, -2, "__mode");
  lua_setmetatable(lua, -2);
  boxes_ = luaL_ref(lua, LUA_REGISTRYINDEX);

  OpenBase();
}

void LuaState::Close() {
  if (main_) closing_ = std::exchange(main_, nullptr);  // whatever is freed now finds the state closed
  if (uses_ == 0 && closing_) lua_close(std::exchange(closing_, nullptr));
}

// Of the thread's 8 MB. Beyond it are still the calls that one coroutine can nest by itself.
static constexpr ptrdiff_t mostStack = 1 << 20;

static const char* StackEnd() {
  return static_cast<const char*>(__builtin_frame_address(0));
}

StackScope::StackScope(std::shared_ptr<LuaState> state, lua_State* lua)
    : state_(std::move(state)), lua_(lua), top_(lua_gettop(lua)) {
  if (state_->uses_ == 0)
    state_->deepest_ = StackEnd() - mostStack;
  else if (StackEnd() < state_->deepest_)
    throw std::runtime_error("scripts and the program call each other without end");
  ++state_->uses_;
  lua_checkstack(lua, 16);
}
StackScope::~StackScope() {
  lua_settop(lua_, top_);
  if (--state_->uses_ == 0 && state_->closing_) state_->Close();
}

void LuaState::CheckMemory(lua_State* lua) const {
  if (memoryUsed_ > mostMemory) lua_gc(lua, LUA_GCCOLLECT, 0);
  if (memoryUsed_ > mostMemory) throw std::runtime_error("not enough memory");
}

int LuaState::CheckDepth(lua_State* lua) {
  return StackEnd() < Of(lua).deepest_ ? luaL_error(lua, "stack overflow") : 0;
}

LuaState& LuaState::Of(lua_State* lua) {
  void* state = nullptr;
  lua_getallocf(lua, &state);
  return *static_cast<LuaState*>(state);
}

void LuaState::Load(lua_State* lua, std::string_view text, const std::string& name) {
  // The machine doesn't check bytecode, so only source text is taken.
  if (luaL_loadbufferx(lua, text.data(), text.size(), ("@" + name).c_str(), "t") != 0)
    throw ScriptError(PopText(lua), {});
}

void LuaState::Run(lua_State* lua, int arguments) {
  // By itself the collector waits until twice as much is in use as it left, which can be more than there is.
  if (memoryUsed_ > mostMemory / 4 * 3) lua_gc(lua, LUA_GCSTEP, 8 << 10);
  const int function = lua_gettop(lua) - arguments;
  lua_pushcfunction(lua, KeepStack);
  lua_insert(lua, function);
  const bool wasLimited = std::exchange(isLimited_, true);
  const int status = lua_pcall(lua, arguments, LUA_MULTRET, function);
  isLimited_ = wasLimited;
  lua_remove(lua, function);
  if (status == 0) return;
  const std::string message = PopText(lua);
  lua_getfield(lua, LUA_REGISTRYINDEX, "engine.stack");
  throw ScriptError(message, PopText(lua));
}

// What the base scripts return: the tools that the wrappers use.
void LuaState::OpenBase() {
  lua_State* lua = main_;
  static constexpr luaL_Reg functions[] = {
      {"IsNil", IsNil}, {"print", Print}, {"checkDepth", CheckDepth}, {"openJson", luaopen_cjson}, {}};
  lua_pushvalue(lua, LUA_GLOBALSINDEX);
  luaL_register(lua, nullptr, functions);
  lua_pop(lua, 1);

  for (const auto& [name, text] : baseScripts) {
    Load(lua, text, name);
    Run(lua, 0);
    lua_settop(lua, 1);
    if (lua_istable(lua, 1)) base_ = luaL_ref(lua, LUA_REGISTRYINDEX);
    lua_settop(lua, 0);
  }

  // One for all classes: Lua asks only when both objects have the same function.
  lua_rawgeti(lua, LUA_REGISTRYINDEX, base_);
  lua_pushcfunction(lua, Equal);
  lua_setfield(lua, -2, "equal");
  lua_settop(lua, 0);

  static constexpr const char* tuples[] = {"Vector2", "Vector3", "Vector4", "Quaternion", "Color", "Rect"};
  for (int i = 0; i < 6; ++i) {
    lua_getglobal(lua, tuples[i]);
    lua_pushlightuserdata(lua, const_cast<Kind*>(&tupleMarks[i]));
    lua_rawseti(lua, -2, 1);
    tuples_[i] = luaL_ref(lua, LUA_REGISTRYINDEX);
  }
  for (int i = 0; i < 2; ++i) {
    PushBase(lua, i ? "signed" : "unsigned");
    memory_[i] = static_cast<int64_t*>(const_cast<void*>(lua_topointer(lua, -1)));
    cells_[i] = luaL_ref(lua, LUA_REGISTRYINDEX);
  }
}

void LuaState::PushBase(lua_State* lua, const char* tool) {
  lua_rawgeti(lua, LUA_REGISTRYINDEX, base_);
  lua_getfield(lua, -1, tool);
  lua_remove(lua, -2);
}

}  // namespace engine
