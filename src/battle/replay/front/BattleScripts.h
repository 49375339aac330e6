#pragma once

#include <string>

#include "engine/lua/LuaTable.h"

// The battle's screens are scripts. A function, table or screen that is missing is passed over, and an error
// in a script is logged: the battle goes on.
struct BattleScripts {
  static constexpr const char* battleScreen = "UI_SYSTEM_BattleECS";

  // What that function of lua_UT_Helper makes of the values.
  static engine::LuaTable MakeTable(const char* function, const engine::Value::List& values);
  // Calls a function of the battle screen's module.
  static void TellScreen(const char* function, const engine::Value::List& values = {});

  static bool IsOpen(const std::string& screen);
  static void Open(const std::string& screen, const engine::LuaTable& data);
  static void Close(const std::string& screen);
};
