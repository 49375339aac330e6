#include "ui/lua/ScreenScript.h"

#include "engine/core/Log.h"

using engine::LuaFunction;
using engine::LuaTable;
using engine::Ref;
using engine::Value;

LuaTable ScreenScript::MakeTable(std::string_view function, const Value::List& values) {
  try {
    if (const LuaFunction make = LC_LuaManager::Instance()->GetFunction(function)) {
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

LuaFunction ScreenScript::Function(const std::string& screen, const std::string& name) {
  const Ref<engine::SceneObject> root = UI_Manager::Instance()->GetUISystem(screen);
  const Ref<LC_LuaComponent> script = root ? root->Get<LC_LuaComponent>() : nullptr;
  return script ? script->GetLuaFunction(name) : LuaFunction();
}
