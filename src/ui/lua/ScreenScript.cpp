#include "ui/lua/ScreenScript.h"

#include "engine/core/Log.h"

using engine::LuaTable;
using engine::Value;

LuaTable ScreenScript::MakeTable(std::string_view function, const Value::List& values) {
  try {
    if (const engine::LuaFunction make = LC_LuaManager::Instance()->GetFunction(function)) {
      const Value::List results = make.Reference()->Call(values);
      if (!results.empty()) return LuaTable(results.front());
    }
  } catch (const engine::ScriptError& error) {
    engine::Log::Write(engine::Log::Kind::Exception, error.what(), error.Stack());
  }
  return {};
}

bool ScreenScript::Open(const std::string& screen, const LuaTable& data) {
  const auto screens = UI_Manager::Instance();
  if (screens && data) screens->LoadUISystemLua(screen, data);
  return bool(data);
}
