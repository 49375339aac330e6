#pragma once

#include <atomic>
#include <memory>
#include <string>

#include "app/lua/LC_LuaLoader.h"
#include "engine/lua/Lua.h"

// Runs the scripts of the game. The start goes over several frames: AsyncInitLua_1 makes the state, whose
// classes are registered on a thread of its own; once IsAsyncLoadFinish, AsyncInitLua_3 begins with the
// scripts.
class LC_LuaManager {
 public:
  static constexpr const char* m_kGlobalScript = "lua_Global";

  // Starts at once when there is none.
  static LC_LuaManager* Instance();
  ~LC_LuaManager();

  static void AsyncInitLua_1();
  static bool IsAsyncLoadFinish() { return m_bAsyncLoadFinish.load(std::memory_order_acquire); }
  void AsyncInitLua_3();
  void Init();

  // The bundles of all scripts.
  static void InitLuaBundle();
  static bool IsBundleLoadFinish();

  // The first result of a script, by its name. An error in it is thrown as an engine::ScriptError.
  engine::Value DoFile(const std::string& kFileName);
  // A global function by its dotted name; none when it is missing.
  engine::LuaFunction GetFunction(std::string_view kName) const;
  // The options are those of Lua's own collector control; 0 while there is no state.
  int LuaGC(int what, int data);
  void CheckHotFix() {}
  // Ends the scripts, if there are any. What is still held of them does nothing from now on.
  static void OnQuit();

  LC_LuaLoader& LuaLoader() { return m_kLoader; }
  // For what works on the state itself; null while its classes are being registered.
  engine::Lua* LuaState() const { return IsAsyncLoadFinish() ? m_kLuaState.get() : nullptr; }

 private:
  void AsyncInitLua_2();
  void OpenLibs();

  static std::atomic<bool> m_bAsyncLoadFinish;

  LC_LuaLoader m_kLoader;
  std::unique_ptr<engine::Lua> m_kLuaState;
};
