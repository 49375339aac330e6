/*
 * Times 10,000 calls of the same small method from a Lua loop, once through the engine's binding
 * and once through a handwritten C function. Measure prepares both ways in one Lua state and
 * differs only in where the script's counter comes from, so the loop itself is identical.
 */
#include <benchmark/benchmark.h>

#include <luajit-2.1/lua.hpp>

#include "engine/core/Class.h"
#include "engine/lua/Lua.h"

// A call from a script into a bound method, beside the same work in a C function written by hand.
namespace engine {
namespace {

class Counter : public Object {
 public:
  int Add(int a, int b) { return total = a + b; }
  int total = 0;
};
void Describe(Class<Counter>& type) {
  type.New<>().Method<&Counter::Add>("Add");
}

int AddByHand(lua_State* lua) {
  // The userdata holds a Ref, hence two dereferences. An argument of another type raises a Lua
  // error here.
  auto& counter = **static_cast<Ref<Counter>*>(luaL_checkudata(lua, 1, "counter"));
  const int a = static_cast<int>(luaL_checkinteger(lua, 2));
  const int b = static_cast<int>(luaL_checkinteger(lua, 3));
  lua_pushinteger(lua, counter.Add(a, b));
  return 1;
}
int NewByHand(lua_State* lua) {
  // The userdata holds only a Ref, so this static owner keeps the counter alive across states.
  static const Owned<Counter> counter = Make<Counter>();
  new (lua_newuserdata(lua, sizeof(Ref<Counter>))) Ref<Counter>(counter.get());
  // Pushes the metatable whether or not it is new, so the lines after the branch find it in either
  // case.
  if (luaL_newmetatable(lua, "counter")) {
    lua_createtable(lua, 0, 1);
    lua_pushcfunction(lua, AddByHand);
    lua_setfield(lua, -2, "Add");
    lua_setfield(lua, -2, "__index");
  }
  lua_setmetatable(lua, -2);
  return 1;
}

constexpr int calls = 10000;

void Measure(benchmark::State& state, bool byHand) {
  Register<Counter>("Counter");
  Lua lua;
  lua.Add("Counter");
  lua.Preload("counter", NewByHand);
  lua.RunText(byHand ? "counter = require('counter')" : "counter = Counter.New()", "make");
  // The local spares the loop a lookup among the globals in each round.
  const LuaFunction run(lua.RunText(R"(
    local counter = counter
    return function(calls) for i = 1, calls do counter:Add(i, 2) end end
  )",
                                    "run"));
  for (auto _ : state) run(calls);
  // Makes the reported rate one of calls, not of loops.
  state.SetItemsProcessed(state.iterations() * calls);
}

BENCHMARK_CAPTURE(Measure, ByHand, true);
BENCHMARK_CAPTURE(Measure, Bound, false);

}  // namespace
}  // namespace engine
