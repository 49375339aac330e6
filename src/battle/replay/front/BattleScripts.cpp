/*
 * Calls the Lua functions behind the battle's screens, and opens and closes those screens.
 * Function calls go through one helper that logs a script error and returns an empty list, so a
 * failing script doesn't stop the battle. If the screen manager, the screen, its script or the
 * function is missing, TellScreen does nothing.
 */
#include "battle/replay/front/BattleScripts.h"

#include "app/lua/LC_LuaComponent.h"
#include "app/lua/LC_LuaManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/core/ScriptReference.h"
#include "ui/core/UI_Manager.h"

using engine::Value;

static Value::List Call(const engine::LuaFunction& function, const Value::List& values) {
  try {
    if (function) return function.Reference()->Call(values);
  } catch (const engine::ScriptError& error) {
    engine::Log::Write(engine::Log::Kind::Exception, error.what(), error.Stack());
  }
  return {};
}

engine::LuaTable BattleScripts::MakeTable(const char* function, const Value::List& values) {
  const Value::List results =
      Call(LC_LuaManager::Instance()->GetFunction(engine::Concat("lua_UT_Helper.", function)), values);
  // Only the first result is used. Without one the table is empty, and Open then loads no screen.
  return results.empty() ? engine::LuaTable() : engine::LuaTable(results.front());
}

void BattleScripts::TellScreen(const char* function, const Value::List& values) {
  if (!IsOpen(battleScreen)) return;
  if (const auto root = UI_Manager::Instance()->GetUISystem(battleScreen))
    if (const auto script = root->Get<LC_LuaComponent>()) Call(script->GetLuaFunction(function), values);
}

bool BattleScripts::IsOpen(const std::string& screen) {
  const auto screens = UI_Manager::Instance();
  return screens && screens->IsUIOpened(screen);
}

void BattleScripts::Open(const std::string& screen, const engine::LuaTable& data) {
  if (const auto screens = UI_Manager::Instance(); screens && data) screens->LoadUISystemLua(screen, data);
}

void BattleScripts::Close(const std::string& screen) {
  // IsOpen is true only when the manager exists, so it can be used here without another check.
  if (IsOpen(screen)) UI_Manager::Instance()->UnLoadUISystem(screen);
}
