#pragma once

#include <deque>
#include <luajit-2.1/lua.hpp>
#include <unordered_map>
#include <utility>

#include "engine/core/ClassInfo.h"

namespace engine {

// Wraps one lua_State. References into the state keep this wrapper alive, but don't keep the state open.
class LuaState : public std::enable_shared_from_this<LuaState> {
 public:
  LuaState();
  ~LuaState() { Close(); }
  // References read none at once. If a running script asked for this, the state closes when that returns.
  void Close();

  static LuaState& Of(lua_State* lua);

  // The main coroutine; null once closed.
  lua_State* Main() const { return main_; }
  // The coroutine that is running now.
  lua_State* Running() const { return main_ ? running_ : nullptr; }

  // Puts a script as a function on the stack; a fault in its text is thrown.
  static void Load(lua_State* lua, std::string_view text, const std::string& name);
  // The function and its arguments lie on the stack; the results take their place. An error is thrown.
  void Run(lua_State* lua, int arguments);
  void PushBase(lua_State* lua, const char* tool);  // of the base scripts

  void Push(lua_State* lua, const Value& value);
  void PushPointer(lua_State* lua, void* pointer, const ClassInfo* type);
  void PushLong(lua_State* lua, int64_t number, bool isSigned);
  static Kind KindAt(lua_State* lua, int index);
  Value Read(lua_State* lua, int index);
  int64_t ReadLong(lua_State* lua, int index);  // of a 64-bit integer of LuaJIT's own

  // Puts a registered class or enumeration under its name into the global tables.
  void Place(const ClassInfo& type);
  void Place(const EnumInfo& type);

 private:
  friend class RunningScope;
  friend class StackScope;

  // An operation of a class, as the closure of its wrapper knows it.
  struct Binding {
    LuaState* state = nullptr;
    const ClassInfo* type;
    void (*run)(void* self, Call& call);  // null: one of the overloads
    bool isStatic;
    std::string name;
    NilCheck nilCheck;
    std::vector<const ClassInfo::Method*> overloads;
  };

  // Their addresses mark the metatables of vectors and colours.
  static constexpr Kind tupleMarks[] = {Kind::Vector2,    Kind::Vector3, Kind::Vector4,
                                        Kind::Quaternion, Kind::Color,   Kind::Rect};

  static void* Allocate(void* self, void* memory, size_t before, size_t size);
  static int CallMember(lua_State* lua);
  static int CallNative(lua_State* lua);
  // Before a call into our code, whose results have no limit.
  void CheckMemory(lua_State* lua) const;
  static int Collect(lua_State* lua);
  static int CheckDepth(lua_State* lua);
  static int Equal(lua_State* lua);
  static int IsNil(lua_State* lua);
  static int Print(lua_State* lua);

  void OpenBase();
  void PushReference(lua_State* lua, const std::shared_ptr<ScriptReference>& reference);
  void PushObject(lua_State* lua, Object* object, const ClassInfo* type);
  void PushBox(lua_State* lua, const ClassInfo* type, Object* object, std::shared_ptr<void> record);
  void PushTuple(lua_State* lua, Kind kind, const float* numbers);
  static Value ReadTuple(lua_State* lua, int index, Kind kind);
  void PushMember(lua_State* lua, Binding binding);
  // The table of a class, made when it is first needed, and the metatable of its instances.
  void PushClass(lua_State* lua, const ClassInfo& type);
  void PushMetatable(lua_State* lua, const ClassInfo* type);

  // An empty state for the sake of its allocator: LuaJIT can't use all addresses that malloc may give.
  std::unique_ptr<lua_State, decltype(&lua_close)> lender_{luaL_newstate(), lua_close};
  lua_State* main_ = nullptr;
  lua_State* running_ = nullptr;
  lua_State* closing_ = nullptr;
  size_t memoryUsed_ = 0;
  bool isLimited_ = false;                        // a script is running, and not what it called
  int uses_ = 0;                                  // of the stack, by our own code
  const char* deepest_ = nullptr;                 // how far the thread's stack may grow under scripts
  int calls_ = 0;                                 // from scripts into our code
  std::vector<std::shared_ptr<void>> collected_;  // records that may still be in use by those calls
  std::deque<Binding> bindings_;
  std::deque<ClassInfo::Method> overloads_;
  struct ClassPlace {
    int metatable;
    int table;
  };
  std::unordered_map<const ClassInfo*, ClassPlace> classes_;
  int boxes_ = 0;       // objects and records that scripts hold, by address
  int base_ = 0;        // what the base scripts return
  int tuples_[6] = {};  // metatables of vectors and colours
  int cells_[2] = {};   // LuaJIT's own integers to write to and read from, unsigned and signed
  int64_t* memory_[2] = {};
};

// A call from a script into our code. Marks the coroutine that called us, so that calls back go there.
class RunningScope {
 public:
  RunningScope(LuaState& state, lua_State* lua)
      : state_(state), before_(state.running_), wasLimited_(state.isLimited_) {
    state.running_ = lua;
    state.isLimited_ = false;
    ++state.calls_;
  }
  ~RunningScope() {
    state_.running_ = before_;
    state_.isLimited_ = wasLimited_;
    if (--state_.calls_ == 0 && !state_.collected_.empty()) std::exchange(state_.collected_, {});
  }

 private:
  LuaState& state_;
  lua_State* before_;
  bool wasLimited_;
};

// For work on the stack: leaves it as it was, whatever is thrown, and keeps the state open meanwhile. Throws
// when scripts and our code call each other without end.
class StackScope {
 public:
  StackScope(std::shared_ptr<LuaState> state, lua_State* lua);
  ~StackScope();
  StackScope(const StackScope&) = delete;
  StackScope& operator=(const StackScope&) = delete;
  int Top() const { return top_; }

 private:
  std::shared_ptr<LuaState> state_;
  lua_State* lua_;
  int top_;
};

}  // namespace engine
